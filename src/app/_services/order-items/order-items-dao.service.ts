/*
 * Gives the storage of order items a class that can serve as injection token.
 */
import type { OrderItem } from '../../_model/order-item';
import { BookedDaoService } from '../data/booked-data.service';

export abstract class OrderItemsDaoService extends BookedDaoService<OrderItem> {}
