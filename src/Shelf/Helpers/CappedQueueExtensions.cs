namespace Pawnhollow.Shelf;

/// <summary>What a queue can do in which nobody looks for single things.</summary>
public static class CappedQueueExtensions
{
    extension<T>(CappedQueue<T>) where T : class
    {
        /// <summary>A queue that begins with the first of these, as many as it has room for.</summary>
        public static CappedQueue<T> Of(int capacity, IEnumerable<T> items)
        {
            var queue = new CappedQueue<T>(capacity);
            queue.AddRange(items.Take(capacity));
            return queue;
        }
    }

    extension<T>(CappedQueue<T> queue) where T : class
    {
        /// <summary>The oldest one, which stays.</summary>
        public T Peek() => queue.First();

        /// <summary>Takes out the oldest one.</summary>
        public T Dequeue()
        {
            var oldest = queue.Peek();
            queue.Dequeue(1);
            return oldest;
        }

        /// <summary>Lets go of the oldest ones. Fails when there are fewer, and then none is left.</summary>
        public void Dequeue(int amount)
        {
            var all = queue.ToArray();
            queue.Remove(all);
            queue.AddRange(all.Skip(amount));
            if (amount > all.Length) throw new InvalidOperationException($"Only {all.Length} of {amount} were in the queue.");
        }
    }
}
