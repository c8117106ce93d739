import './device.css'
import './common.css'
import './rare.css'
