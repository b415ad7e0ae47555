using System.Collections.Concurrent;

namespace Pawnhollow.LocalServices;

/// <summary>The latest messages that the game has sent to services that only receive data.</summary>
public sealed class Received
{
    private const int MaxMessages = 500;

    private readonly ConcurrentQueue<ReceivedMessage> messages = [];

    public IReadOnlyCollection<ReceivedMessage> Messages => messages;

    internal void Add(string service, string text)
    {
        messages.Enqueue(new ReceivedMessage(TimeProvider.System.GetLocalNow(), service, text));
        while (messages.Count > MaxMessages) messages.TryDequeue(out _);
    }
}
