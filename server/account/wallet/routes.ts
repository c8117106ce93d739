import { Hono } from 'hono'
import './membership'

export const routes = new Hono()
