namespace Pawnhollow.Sync;

/// <summary>
/// Sends the progress of the child who plays whenever something was saved. What is saved while that is on its way is sent after it, so
/// that the last thing a child has earned never stays behind.
/// </summary>
public sealed class ProfileSyncStorageOnStateChanged(IProfileStateManager states, SynchronizerServices services) : ISynchronizationTrigger
{
    private ISynchronizer synchronizer = null!;
    private Routine? sending;
    private bool hasMore;

    public void Initialize(ISynchronizer synchronizer)
    {
        this.synchronizer = synchronizer;
        states.StateChanged += OnStateChanged;
    }

    public void Dispose()
    {
        states.StateChanged -= OnStateChanged;
        sending?.Stop();
    }

    private void OnStateChanged()
    {
        hasMore = true;
        if (sending is { IsRunning: true }) return;
        sending = services.Routines.Run(Send);
        services.Game.Finish(sending);
    }

    private async Task Send()
    {
        while (hasMore)
        {
            // A caller that has asked before is not interrupted.
            await Until(() => !synchronizer.IsSynchronizing);
            hasMore = false;
            try
            {
                await synchronizer.Synchronize();
            }
            catch (OperationCanceledException)
            {
                // Another caller has asked, and may give up before anything is sent.
                hasMore = true;
            }
        }
    }
}
