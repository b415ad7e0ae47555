namespace Pawnhollow.Sync;

public static class TaskExtensions
{
    /// <summary>
    /// Waits until all tasks have ended, and returns the result or the exception of each. One that fails neither ends the wait nor hides
    /// the results of the others.
    /// </summary>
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
