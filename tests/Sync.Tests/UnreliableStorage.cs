using System.Net;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>
/// A storage behind an unreliable network: requests get lost, or only their responses after the storage has done the work. Sometimes it
/// refuses for no reason.
/// </summary>
public sealed class UnreliableStorage(ICloudStorageServiceWithRefreshableToken storage, Random random) : ICloudStorageServiceWithRefreshableToken
{
    private static readonly HttpStatusCode[] Refusals =
    [
        HttpStatusCode.Unauthorized, HttpStatusCode.PreconditionFailed, HttpStatusCode.TooManyRequests, HttpStatusCode.InternalServerError,
        HttpStatusCode.ServiceUnavailable, HttpStatusCode.Forbidden, HttpStatusCode.NotFound,
    ];

    /// <summary>Percentage of requests that fail or whose response is late.</summary>
    public int FailureRate { get; set; }

    /// <summary>Whether responses to writes get lost.</summary>
    public Func<bool> LosesResponses { get; init; } = () => false;

    /// <summary>Called with the path and content of each file before its upload, which may still fail.</summary>
    public Action<string, byte[]> OnUpload { get; init; } = (_, _) => { };

    public string AuthToken => storage.AuthToken;

    public bool IsRefused => false;

    public Task RefreshToken(CancellationToken token = default) => Try(async () =>
    {
        await storage.RefreshToken(token);
        return true;
    });

    public Task<UpdateResult> Create(CreateRequest create, string path, IProgress<float>? progress, CancellationToken token)
    {
        OnUpload(path, create.File);
        return Try(() => Write(storage.Create(create, path, progress, token)));
    }

    public Task<ReadResult> Read(string path, IProgress<float>? progress, CancellationToken token) =>
        Try(() => storage.Read(path, progress, token));

    public Task<UpdateResult> Update(UpdateRequest update, string path, IProgress<float>? progress, CancellationToken token)
    {
        OnUpload(path, update.File);
        return Try(() => Write(storage.Update(update, path, progress, token)));
    }

    public Task Delete(string path, string identifier, IProgress<float>? progress, CancellationToken token) =>
        throw new NotSupportedException("The game never deletes files in the cloud.");

    public Task<MetadataResult> GetMetadata(string path, IProgress<float>? progress, CancellationToken token) =>
        Try(() => storage.GetMetadata(path, progress, token));

    public Task<MetadataListResult> GetMetadataList(IProgress<float>? progress, CancellationToken token) =>
        Try(() => storage.GetMetadataList(progress, token));

    private async Task<UpdateResult> Write(Task<UpdateResult> writing)
    {
        var written = await writing;
        return LosesResponses() ? throw new CloudStorageNetworkException("The line broke.") : written;
    }

    private async Task<T> Try<T>(Func<Task<T>> ask)
    {
        var isBad = random.Next(100) < FailureRate;
        var kind = isBad ? random.Next(4) : -1;
        if (kind == 0) throw new CloudStorageNetworkException("Request timeout");
        if (kind == 1)
        {
            var status = Refusals[random.Next(Refusals.Length)];
            throw new CloudStorageBackendException(status, $"{status}");
        }
        var answer = await ask();
        if (kind == 2) throw new CloudStorageNetworkException("The line broke.");
        if (kind == 3) await Frame();
        return answer;
    }
}
