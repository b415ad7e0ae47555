namespace Pawnhollow.LocalServices;

/// <summary>One thing that was sent, as a person can read it.</summary>
public sealed record ReceivedMessage(DateTimeOffset Time, string Service, string Text);
