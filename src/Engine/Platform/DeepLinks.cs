using System.Collections.Concurrent;

namespace Pawnhollow.Engine;

/// <summary>
/// The links to the game: the one that opened it, and those that reach it while it runs. They come from outside, so trust none.
/// </summary>
public sealed class DeepLinks
{
    private readonly ConcurrentQueue<string> arrived = [];

    internal DeepLinks(IEnumerable<string> arguments) => First = arguments.FirstOrDefault(IsLink);

    /// <summary>The link that opened the game; null when it was opened without one.</summary>
    public string? First { get; }

    /// <summary>A link has reached the running game.</summary>
    public event Action<string>? Opened;

    /// <summary>The user has started the game once more, with or without a link, and wants to see the one that runs.</summary>
    public event Action? Called;

    /// <summary>Whether what stands behind the name of a program is a link and no option.</summary>
    public static bool IsLink(string argument) => !argument.StartsWith('-') && argument.Contains("://", StringComparison.Ordinal);

    /// <summary>Calls the game from any thread, mostly with a link. It is heard in the next frame.</summary>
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
