namespace Pawnhollow.Sync;

public static class TaskExtensions
{
    /// <summary>Waits until all have ended and tells of each how. One that fails neither hides what the others bring nor stops the wait.</summary>
    public static async Task<Result<T, Exception>[]> WhenAllOrException<T>(this IEnumerable<Task<T>> tasks)
    {
        return await Task.WhenAll(tasks.Select(Wrap).ToArray());

        static async Task<Result<T, Exception>> Wrap(Task<T> task)
        {
            try
            {
                return await task;
            }
            catch (Exception exception)
            {
                return exception;
            }
        }
    }
}
