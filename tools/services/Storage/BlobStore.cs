namespace Pawnhollow.LocalServices;

/// <summary>The real blob store where it is installed, else one in memory. It starts when somebody first needs it.</summary>
internal sealed class BlobStore(ServiceHostSettings settings) : IAsyncDisposable
{
    /// <summary>The first part of the path of each signed address.</summary>
    public const string Root = "blobs";

    private readonly Lock gate = new();
    private Task<IBlobs>? blobs;

    public Task<IBlobs> Open()
    {
        lock (gate) return blobs ??= Start();
    }

    public async Task<string> Describe() => await Open() is AzureBlobs
        ? "The real blob store keeps what the children have reached."
        : "What the children have reached is kept in memory: run .ci/blob-store to install the real blob store.";

    public async ValueTask DisposeAsync()
    {
        if (blobs is not null) await (await blobs).DisposeAsync();
    }

    private async Task<IBlobs> Start() => settings.WantsBlobStore && AzureBlobs.FindProgram() is { } program
        ? await AzureBlobs.Start(program, settings.Folder)
        : new MemoryBlobs();
}
