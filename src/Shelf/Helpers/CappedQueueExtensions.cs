namespace Pawnhollow.Shelf;

/// <summary>Standard queue operations for <see cref="CappedQueue{T}"/>.</summary>
public static class CappedQueueExtensions
{
    extension<T>(CappedQueue<T>) where T : class
    {
        /// <summary>Creates a queue with the first items, up to its capacity.</summary>
        public static CappedQueue<T> Of(int capacity, IEnumerable<T> items)
        {
            var queue = new CappedQueue<T>(capacity);
            queue.AddRange(items.Take(capacity));
            return queue;
        }
    }

    extension<T>(CappedQueue<T> queue) where T : class
    {
        /// <summary>Returns the oldest item without removing it.</summary>
        public T Peek() => queue.First();

        /// <summary>Removes and returns the oldest item.</summary>
        public T Dequeue()
        {
            var oldest = queue.Peek();
            queue.Dequeue(1);
            return oldest;
        }

        /// <summary>Removes the oldest items. If there are fewer than <paramref name="amount"/>, empties the queue and throws.</summary>
        public void Dequeue(int amount)
        {
            var all = queue.ToArray();
            queue.Remove(all);
            queue.AddRange(all.Skip(amount));
            if (amount > all.Length) throw new InvalidOperationException($"Can't remove {amount} items: the queue had only {all.Length}.");
        }
    }
}
