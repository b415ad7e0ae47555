using System.Collections.Concurrent;

namespace Pawnhollow.Engine;

/// <summary>Links that start the game or reach it while it runs. They come from outside, so validate them.</summary>
public sealed class DeepLinks
{
    private readonly ConcurrentQueue<string> arrived = [];

    internal DeepLinks(IEnumerable<string> arguments) => First = arguments.FirstOrDefault(IsLink);

    /// <summary>The link that started the game, or null.</summary>
    public string? First { get; }

    /// <summary>Raised when the running game receives a link.</summary>
    public event Action<string>? Opened;

    /// <summary>Raised when the user starts the game again, with or without a link. The running game should come to the front.</summary>
    public event Action? Called;

    /// <summary>Whether a command-line argument is a link, not an option.</summary>
    public static bool IsLink(string argument) => !argument.StartsWith('-') && argument.Contains("://", StringComparison.Ordinal);

    /// <summary>
    /// Queues a link, or an empty text for a start without one. Can be called on any thread; the events are raised in the next frame.
    /// </summary>
    public void Open(string link) => arrived.Enqueue(link);

    internal void Deliver()
    {
        while (arrived.TryDequeue(out var link))
        {
            Called.Raise();
            if (IsLink(link)) Opened.Raise(link);
        }
    }
}
