using System.Net;

namespace Pawnhollow.Sync;

/// <summary>
/// Synchronises a snapshot on this device with a file in the cloud. Subclasses decide which of the two wins; this class transfers the
/// winner. An error leaves both sides intact, but an upload may have arrived if only its response was lost.
/// </summary>
public abstract class CloudStorageSynchronizer(ICloudStorageServiceWithRefreshableToken storage, SynchronizerServices services,
    IEnumerable<ISynchronizationTrigger>? triggers = null)
    : SynchronizerBase(services, triggers)
{
    private readonly CloudStorageSynchronizerSettings settings = services.Settings ?? new();
    private double pausedUntil;

    /// <summary>The winning snapshot, downloaded but not applied yet: the profile is in use, or the request was cancelled.</summary>
    private Commit? fetched;

    /// <summary>
    /// True while no requests are sent: in the pause after an error of the storage, or if the login is refused and a request has failed. Without a
    /// failed request, the profile would still be shown as backed up.
    /// </summary>
    public bool IsPaused => Services.Clock.RealTime < pausedUntil || (storage.IsRefused && Fault is not null);

    protected abstract string RemoteResourcePath { get; }

    /// <summary>While <see cref="IsPaused"/>, sends nothing and returns <paramref name="fromState"/>.</summary>
    public override async Task<SynchronizationState> Synchronize(SynchronizationState fromState, CancellationToken token = default)
    {
        if (!IsPaused) return await base.Synchronize(fromState, token);
        Debug("Paused, so no request is sent.");
        // There may be new progress since the fault, so update what it says.
        if (!IsSynchronizing && Fault is { IsAllSent: true } fault) fault.IsAllSent = await HasSentAll();
        return fromState;
    }

    /// <summary>The snapshot of this device, or null if it has none.</summary>
    protected abstract Task<ICommit?> GetLocal();

    /// <summary>Returns which snapshot wins, with the values of <see cref="ICommit"/>. The remote one may have metadata only.</summary>
    protected virtual int Compare(ICommit local, ICommit remote) => local.CompareTo(remote);

    /// <summary>Throws if the local snapshot can't be replaced now, for example because the profile is playing.</summary>
    protected virtual void ThrowIfInUse()
    {
    }

    /// <summary>
    /// Replaces the local snapshot with one from the cloud, completely or not at all (then it throws). Returns true if this device now has
    /// more than the cloud, which must be uploaded.
    /// </summary>
    protected abstract Task<bool> SetLocal(ICommit commit);

    /// <summary>Whether to back up a snapshot of another device here before a better one replaces it in the cloud.</summary>
    protected virtual bool KeepsReplaced => false;

    /// <summary>Backs up the snapshot that is about to be replaced in the cloud. If this throws, it is not replaced.</summary>
    protected virtual Task KeepReplaced(ICommit loser) => Task.CompletedTask;

    /// <summary>
    /// Merges what exists only in a replaced snapshot into the local one. Returns true if this device now has more than the cloud. If it
    /// throws, nothing is lost: the cloud has everything from before.
    /// </summary>
    protected virtual Task<bool> ApplyPendingMerge() => Task.FromResult(false);

    /// <summary>Called before a snapshot is uploaded. It may arrive even if no response does.</summary>
    protected virtual void MarkSending(ICommit local)
    {
    }

    /// <summary>
    /// Called when the cloud has <paramref name="local"/>, after an upload or because both are equal. This device may have newer data by
    /// then.
    /// </summary>
    protected virtual void MarkSynced(ICommit local, IMetadataHolder remote)
    {
    }

    protected sealed override async Task SynchronizeState(SynchronizationState state)
    {
        try
        {
            await TransferOrRecover(state);
        }
        catch (CloudStorageExceptionBase exception)
        {
            Debug($"Failed synchronization attempt with Exception: {exception.Message}.");
            if (exception is CloudStorageBackendException { StatusCode: var status } && PauseAfter(status) is { } pause)
                pausedUntil = Services.Clock.RealTime + pause;
            throw;
        }
    }

    /// <summary>
    /// Synchronises, and recovers from errors: refreshes an expired token once, and retries once after a version conflict or another error
    /// that may be temporary.
    /// </summary>
    private async Task TransferOrRecover(SynchronizationState state)
    {
        var isRefreshed = false;
        var isRetried = false;
        // Refresh a missing or rejected token first: the request would only fail, and each response takes time.
        if (storage.AuthToken.Length == 0 || Fault?.InnerException is CloudStorageBackendException { StatusCode: HttpStatusCode.Unauthorized }) await Refresh();
        while (true)
        {
            try
            {
                await CompareAndTransfer(state);
                return;
            }
            catch (CloudStorageBackendException exception) when (!isRefreshed && exception.StatusCode == HttpStatusCode.Unauthorized)
            {
                await Refresh();
            }
            catch (CloudStorageBackendException exception) when (!isRetried && ShouldRetry(exception.StatusCode))
            {
                Debug($"Retrying after status {exception.StatusCode}.");
                isRetried = true;
            }
        }

        async Task Refresh()
        {
            Debug("Refreshing the token.");
            isRefreshed = true;
            await storage.RefreshToken();
        }
    }

    private async Task CompareAndTransfer(SynchronizationState state)
    {
        await ApplyFetched();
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
                MarkSynced(local!, remote);
                break;
            case ICommit.WrittenByNewerGame:
                Debug("Client is out of date with remote. App update required.");
                throw new OutdatedClientSynchronizationException(state);
            case < 0 and var order:
                await Push(local!, remote.GetIdentifier(), needsBackup: order != ICommit.LaterVersionOfOther);
                break;
            default:
                Debug("Pulling...");
                fetched = await Read();
                if (await Apply(fetched)) await CompareAndTransfer(state);
                return;
        }
        if (await ApplyPendingMerge()) await CompareAndTransfer(state);
    }

    private async Task Create(ICommit local)
    {
        Debug("Creating...");
        var create = new CreateRequest { File = local.Data, Metadata = local.GetUnmanagedMetadata() };
        MarkSending(local);
        MarkSynced(local, await storage.Create(create, RemoteResourcePath));
    }

    private async Task Push(ICommit local, string identifier, bool needsBackup)
    {
        Debug("Pushing...");
        // Without an identifier the storage would overwrite any version.
        if (string.IsNullOrWhiteSpace(identifier))
            throw new CloudStorageBackendException(HttpStatusCode.PreconditionFailed, "resource identifier can't be null or empty");
        if (KeepsReplaced && needsBackup) await KeepReplaced(await Read());
        var update = new UpdateRequest { Identifier = identifier, File = local.Data, Metadata = local.GetUnmanagedMetadata() };
        MarkSending(local);
        MarkSynced(local, await storage.Update(update, RemoteResourcePath));
    }

    /// <summary>
    /// Applies the snapshot in <see cref="fetched"/> if it still wins. This needs no request to the storage, which may be slow by now.
    /// </summary>
    private async Task ApplyFetched()
    {
        if (fetched is null) return;
        if (await GetLocal() is not { } local || Compare(local, fetched) is > 0 and not ICommit.WrittenByNewerGame) await Apply(fetched);
        else fetched = null;
    }

    private async Task<bool> Apply(Commit commit)
    {
        ThrowIfInUse();
        fetched = null;
        try
        {
            return await SetLocal(commit);
        }
        catch (OperationCanceledException)
        {
            // Keep the snapshot, so that the request that replaces this one need not download it again.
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
    /// Whether an immediate retry may help. Always after a version conflict. After other errors only if this request is not a retry itself,
    /// the error needs no pause, and the answer could change.
    /// </summary>
    private bool ShouldRetry(HttpStatusCode status) => status is HttpStatusCode.PreconditionFailed or HttpStatusCode.Conflict
        || (Fault is not { RecoverAttempts: > 0 } && status is not (HttpStatusCode.Unauthorized or HttpStatusCode.NotFound) && PauseAfter(status) is null);

    /// <summary>
    /// Pause before the next request, in seconds; null for none. Infinite if the file or its path is too large, since that will not change.
    /// </summary>
    private double? PauseAfter(HttpStatusCode status) => status switch
    {
        HttpStatusCode.RequestEntityTooLarge or HttpStatusCode.RequestUriTooLong => double.PositiveInfinity,
        HttpStatusCode.TooManyRequests => settings.TooManyRequestsPauseDuration / 1000.0,
        HttpStatusCode.InternalServerError or HttpStatusCode.BadGateway or HttpStatusCode.ServiceUnavailable
            or HttpStatusCode.GatewayTimeout or HttpStatusCode.InsufficientStorage => settings.BackendIssuePauseDuration / 1000.0,
        _ => null,
    };
}
