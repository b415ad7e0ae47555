/*
 * Wraps another body and writes it in chunks, so that a caller polling `Sent` from another thread
 * sees the share grow.
 */
using System.Net;

namespace Pawnhollow.Core;

/// <summary>A request body that reports which share of it has been sent.</summary>
internal sealed class ProgressContent : HttpContent
{
    private const int ChunkSize = 64 << 10;

    private readonly HttpContent content;
    private volatile float sent;

    public ProgressContent(HttpContent content)
    {
        this.content = content;
        // Only the wrapper's headers are sent: without this copy, a form would lose its media type
        // and boundary.
        foreach (var header in content.Headers) Headers.TryAddWithoutValidation(header.Key, header.Value);
    }

    public float Sent => sent;

    protected override async Task SerializeToStreamAsync(Stream stream, TransportContext? context)
    {
        var bytes = await content.ReadAsByteArrayAsync();
        for (var at = 0; at < bytes.Length; at += ChunkSize)
        {
            await stream.WriteAsync(bytes.AsMemory(at, Math.Min(ChunkSize, bytes.Length - at)));
            // The last chunk is rarely full, hence the cap: 100,000 bytes give 0.655, then 1. An
            // empty body stays at 0.
            sent = Math.Min(1, (at + ChunkSize) / (float)bytes.Length);
        }
    }

    protected override bool TryComputeLength(out long length)
    {
        // -1 stands for an unknown length, which makes this return false.
        length = content.Headers.ContentLength ?? -1;
        return length >= 0;
    }

    protected override void Dispose(bool disposing)
    {
        if (disposing) content.Dispose();
        base.Dispose(disposing);
    }
}
