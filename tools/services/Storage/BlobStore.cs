namespace Pawnhollow.LocalServices;

/// <summary>Starts the real blob store if it is installed, else one in memory. This happens on first use.</summary>
internal sealed class BlobStore(ServiceHostSettings settings) : IAsyncDisposable
{
    /// <summary>First segment of the path of all signed addresses.</summary>
    public const string Root = "blobs";

    private readonly Lock gate = new();
    private Task<IBlobs>? blobs;

    public Task<IBlobs> Open()
    {
        lock (gate) return blobs ??= Start();
    }

    /// <summary>Returns whether the real blob store runs, not the one in memory.</summary>
    public async Task<bool> IsReal() => await Open() is AzureBlobs;

    public async Task<string> Describe() => await IsReal()
        ? "Progress is stored in the real blob store."
        : "Progress is stored in memory only. Run .ci/blob-store to install the real blob store.";

    public async ValueTask DisposeAsync()
    {
        if (blobs is not null) await (await blobs).DisposeAsync();
    }

    private async Task<IBlobs> Start() => settings.WantsBlobStore && AzureBlobs.FindProgram() is { } program
        ? await AzureBlobs.Start(program, settings.Folder)
        : new MemoryBlobs();
}
