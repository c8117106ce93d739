import { Hono } from 'hono'
import './selling'

export const routes = new Hono()
