namespace Pawnhollow.LocalServices;

/// <summary>A received message as readable text.</summary>
public sealed record ReceivedMessage(DateTimeOffset Time, string Service, string Text);
