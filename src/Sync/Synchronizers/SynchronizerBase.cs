using System.Runtime.CompilerServices;

namespace Pawnhollow.Sync;

/// <summary>
/// Base class of synchronisers: runs one request at a time, and keeps the state and the last fault. The synchroniser owns the request, so
/// it goes on when the screen that started it is closed.
/// </summary>
public abstract class SynchronizerBase(SynchronizerServices services, IEnumerable<ISynchronizationTrigger>? triggers = null) : ISynchronizer
{
    private readonly ISynchronizationTrigger[] triggers = [.. triggers ?? []];
    private Routine? request;
    private int requests;
    private bool isDisposed;

    public event Action<SynchronizationState>? StateChanged;

    public bool IsSynchronizing => request is { IsRunning: true };

    public SynchronizationState State
    {
        get;
        private set
        {
            if (field == value) return;
            field = value;
            StateChanged.Raise(value);
        }
    } = SynchronizationState.None;

    public bool HasMore => triggers.Any(trigger => trigger.HasMore);

    public SynchronizationException? Fault { get; private set; }

    protected SynchronizerServices Services => services;

    public void Initialize()
    {
        foreach (var trigger in triggers) trigger.Initialize(this);
    }

    public virtual async Task<SynchronizationState> Synchronize(SynchronizationState fromState, CancellationToken token = default)
    {
        ObjectDisposedException.ThrowIf(isDisposed, this);
        if (IsSynchronizing) Debug("Cancelling previous synchronize request");
        request?.Stop();
        requests++;
        var own = request = services.Routines.Run(() => Run(fromState));
        services.Game.FinishBeforeExit(own);
        try
        {
            await Until(() => !own.IsRunning, token);
        }
        catch (OperationCanceledException) when (token.IsCancellationRequested)
        {
            own.Stop();
            throw;
        }
        return own.WasStopped ? throw new OperationCanceledException($"{this} has started a newer request or was disposed.") : State;
    }

    public virtual void Dispose()
    {
        isDisposed = true;
        request?.Stop();
        foreach (var trigger in triggers) trigger.Dispose();
    }

    public override string ToString() => GetType().Name;

    /// <summary>
    /// Does the work. Any exception except a cancellation becomes the <see cref="Fault"/>. After a fault, <paramref name="state"/> is the one
    /// from which the first failed request started.
    /// </summary>
    protected abstract Task SynchronizeState(SynchronizationState state);

    /// <summary>Whether the cloud had all local data when it last answered. False if that is unknown.</summary>
    protected virtual Task<bool> HasSentAll() => Task.FromResult(false);

    protected void Debug(string message, [CallerMemberName] string method = "")
    {
        if (services.Settings is { IsDebugged: true }) services.Log.Info($"[{requests}] {this}.{method}: {message}");
    }

    private async Task Run(SynchronizationState fromState)
    {
        Debug($"Start Synchronization From State: {fromState}", nameof(Synchronize));
        var recovered = fromState == SynchronizationState.Faulted ? Fault : null;
        if (recovered is not null) recovered.RecoverAttempts++;
        // A retry starts from the state of the first attempt.
        if (fromState == SynchronizationState.Faulted) fromState = recovered?.State ?? SynchronizationState.None;
        try
        {
            await SynchronizeState(fromState);
            (Fault, State) = (null, SynchronizationState.Synchronized);
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            // Log a repeated failure once: without internet, the retries of some hours would displace everything else in the log.
            if (exception.Message != (Fault?.InnerException ?? Fault)?.Message)
            {
                if (exception is ServiceException) services.Log.Info($"{this} has failed and will try again later: {exception.Message}");
                else services.Log.Error(exception, $"{this} has failed and will try again later");
            }
            // An unexpected exception must become a fault too: after a success, callers may delete the local data.
            var fault = exception as SynchronizationException ?? new SynchronizationException(fromState, exception);
            if (recovered is not null) fault.RecoverAttempts = recovered.RecoverAttempts;
            fault.IsAllSent = await HasSentAll();
            (Fault, State) = (fault, SynchronizationState.Faulted);
        }
        Debug($"Completed with state: {State}", nameof(Synchronize));
    }
}
