namespace Pawnhollow;

/// <param name="Patience">The most seconds that a child who begins to play waits for what it has reached elsewhere.</param>
public sealed record PlayDoorSettings(double Patience = 5);
