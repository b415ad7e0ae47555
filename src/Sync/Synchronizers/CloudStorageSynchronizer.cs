using System.Net;

namespace Pawnhollow.Sync;

/// <summary>
/// Keeps a snapshot on this device in line with a file in the cloud. Which of two goes first is the snapshot's own business; here the
/// better one is moved. Whatever goes wrong on the way changes nothing on either side.
/// </summary>
public abstract class CloudStorageSynchronizer(ICloudStorageServiceWithRefreshableToken storage, SynchronizerServices services,
    IEnumerable<ISynchronizationTrigger>? triggers = null)
    : SynchronizerBase(services, triggers)
{
    private readonly CloudStorageSynchronizerSettings settings = services.Settings ?? new();
    private double pausedUntil;

    /// <summary>A better snapshot from the cloud, which waits until this device can take it over.</summary>
    private Commit? fetched;

    /// <summary>
    /// Whether the storage is left alone for now: after a pause that it has asked for, or as long as the login is refused. Then it is asked
    /// once more if there is no fault yet, or the child would be called safe for ever.
    /// </summary>
    public bool IsPaused => Services.Clock.RealTime < pausedUntil || (storage.IsRefused && Fault is not null);

    protected abstract string RemoteResourcePath { get; }

    /// <summary>While the storage is left alone, nothing is asked.</summary>
    public override async Task<SynchronizationState> Synchronize(SynchronizationState fromState, CancellationToken token = default)
    {
        if (!IsPaused) return await base.Synchronize(fromState, token);
        Debug("The storage is left alone for now.");
        // The child may have gone on since it was.
        if (!IsSynchronizing && Fault is { IsAllSent: true } fault) fault.IsAllSent = await HasSentAll();
        return fromState;
    }

    /// <summary>What this device has; null when it has nothing.</summary>
    protected abstract Task<ICommit?> GetLocal();

    /// <summary>Which of the two goes first, in the numbers of <see cref="ICommit"/>. Of the cloud's only the notes are known.</summary>
    protected virtual int Compare(ICommit local, ICommit remote) => local.CompareTo(remote);

    /// <summary>Fails when what this device has can't be replaced now.</summary>
    protected virtual void ExpectRest()
    {
    }

    /// <summary>
    /// Puts what was read in the place of what this device has. It either does that as a whole or fails. From then on both have the same, or this
    /// device has even more, and says so.
    /// </summary>
    protected abstract Task<bool> SetLocal(ICommit commit);

    /// <summary>Whether a snapshot of another device is kept here when a better one takes its place in the cloud.</summary>
    protected virtual bool KeepsLosers => false;

    /// <summary>Keeps a snapshot that has to make room in the cloud. When that fails, it stays there.</summary>
    protected virtual Task Keep(ICommit loser) => Task.CompletedTask;

    /// <summary>
    /// Takes over what was found only in a snapshot that had to make room. True when this device has more than the cloud then. It may fail:
    /// what was sent before is safe.
    /// </summary>
    protected virtual Task<bool> TakeOwed() => Task.FromResult(false);

    /// <summary>Called before a snapshot is sent. If no answer comes, it may have arrived all the same.</summary>
    protected virtual void Send(ICommit local)
    {
    }

    /// <summary>Called when the cloud has what this device has, or had when it was sent.</summary>
    protected virtual void Agree(ICommit local, IMetadataHolder remote)
    {
    }

    protected sealed override async Task SynchronizeState(SynchronizationState state)
    {
        try
        {
            await ResolveOrRecover(state);
        }
        catch (CloudStorageExceptionBase exception)
        {
            Debug($"Failed synchronization attempt with Exception: {exception.Message}.");
            if (exception is CloudStorageBackendException { StatusCode: var status } && PauseAfter(status) is { } pause)
                pausedUntil = Services.Clock.RealTime + pause;
            throw new SynchronizationException(state, exception);
        }
    }

    /// <summary>
    /// A token that has run out is refreshed, once. When another device was quicker, or the storage is of another opinion, it is worth
    /// another look, once.
    /// </summary>
    private async Task ResolveOrRecover(SynchronizationState state)
    {
        var isRefreshed = false;
        var isLookedAtAgain = false;
        // Without a token the storage would only refuse, and each answer takes its time.
        if (storage.AuthToken.Length == 0 || Fault?.InnerException is CloudStorageBackendException { StatusCode: HttpStatusCode.Unauthorized }) await Refresh();
        while (true)
        {
            try
            {
                await ResolveState(state);
                return;
            }
            catch (CloudStorageBackendException exception) when (!isRefreshed && exception.StatusCode == HttpStatusCode.Unauthorized)
            {
                await Refresh();
            }
            catch (CloudStorageBackendException exception) when (!isLookedAtAgain && IsWorthAnotherLook(exception.StatusCode))
            {
                Debug($"Retrying to resolve {exception.StatusCode}.");
                isLookedAtAgain = true;
            }
        }

        async Task Refresh()
        {
            Debug($"Trying to resolve {HttpStatusCode.Unauthorized}");
            isRefreshed = true;
            var before = storage.AuthToken;
            try
            {
                await storage.RefreshToken();
            }
            catch (Exception exception) when (exception is not OperationCanceledException && storage.AuthToken == before)
            {
                throw new SynchronizationException(state, exception);
            }
        }
    }

    private async Task ResolveState(SynchronizationState state)
    {
        await TakeFetched();
        Debug("Comparing with remote...");
        var remote = await storage.Find(RemoteResourcePath);
        var local = await GetLocal();
        if (remote is null)
        {
            if (local is not null) await Create(local);
            return;
        }
        switch (local is null ? null : (int?)Compare(local, new Commit(remote.Metadata)))
        {
            case 0:
                Debug("Already up to date.");
                Agree(local!, remote);
                break;
            case ICommit.WrittenByNewerGame:
                Debug("Client is out of date with remote. App update required.");
                throw new OutdatedClientSynchronizationException(state);
            case < 0 and var order:
                await Push(local!, remote.GetIdentifier(), isMissed: order != ICommit.GrownFromOther);
                break;
            default:
                Debug("Pulling...");
                fetched = await Read();
                if (await TakeOver(fetched)) await ResolveState(state);
                return;
        }
        if (await TakeOwed()) await ResolveState(state);
    }

    private async Task Create(ICommit local)
    {
        Debug("Creating...");
        var create = new CreateRequest { File = local.Data, Metadata = local.GetUnmanagedMetadata() };
        Send(local);
        Agree(local, await storage.Create(create, RemoteResourcePath));
    }

    private async Task Push(ICommit local, string identifier, bool isMissed)
    {
        Debug("Pushing...");
        // The storage would replace whatever is there.
        if (string.IsNullOrWhiteSpace(identifier))
            throw new CloudStorageBackendException(HttpStatusCode.PreconditionFailed, "resource identifier can't be null or empty");
        if (KeepsLosers && isMissed) await Keep(await Read());
        var update = new UpdateRequest { Identifier = identifier, File = local.Data, Metadata = local.GetUnmanagedMetadata() };
        Send(local);
        Agree(local, await storage.Update(update, RemoteResourcePath));
    }

    /// <summary>
    /// Takes over a snapshot that had to wait, if it is still better than what this device has. That asks no storage, however slow it is by
    /// now.
    /// </summary>
    private async Task TakeFetched()
    {
        if (fetched is null) return;
        if (await GetLocal() is not { } local || Compare(local, fetched) is > 0 and not ICommit.WrittenByNewerGame) await TakeOver(fetched);
        else fetched = null;
    }

    private async Task<bool> TakeOver(Commit commit)
    {
        ExpectRest();
        fetched = null;
        try
        {
            return await SetLocal(commit);
        }
        catch (OperationCanceledException)
        {
            // The request that takes the place of this one need not fetch it again.
            fetched = commit;
            throw;
        }
    }

    private async Task<Commit> Read()
    {
        var read = await storage.Read(RemoteResourcePath);
        return new Commit(read.File, read.Metadata);
    }

    /// <summary>
    /// Whether it helps to ask the storage once more after this answer. It always does when another device was quicker. After other
    /// failures it does so once, unless the storage has to be left alone or the answer would be the same.
    /// </summary>
    private bool IsWorthAnotherLook(HttpStatusCode status) => status is HttpStatusCode.PreconditionFailed or HttpStatusCode.Conflict
        || (Fault is not { RecoverAttempts: > 0 } && status is not (HttpStatusCode.Unauthorized or HttpStatusCode.NotFound) && PauseAfter(status) is null);

    /// <summary>How long the storage wants to be left alone, in seconds; null when it does not.</summary>
    private double? PauseAfter(HttpStatusCode status) => status switch
    {
        HttpStatusCode.RequestEntityTooLarge or HttpStatusCode.RequestUriTooLong => double.PositiveInfinity,
        HttpStatusCode.TooManyRequests => settings.TooManyRequestsPauseDuration / 1000.0,
        HttpStatusCode.InternalServerError or HttpStatusCode.BadGateway or HttpStatusCode.ServiceUnavailable
            or HttpStatusCode.GatewayTimeout or HttpStatusCode.InsufficientStorage => settings.BackendIssuePauseDuration / 1000.0,
        _ => null,
    };
}
