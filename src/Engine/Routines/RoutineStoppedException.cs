namespace Pawnhollow.Engine;

/// <summary>Thrown at the waits of a stopped routine, so that its finally blocks run. It is not an error, so don't catch it.</summary>
public sealed class RoutineStoppedException(string what) : OperationCanceledException($"{what} was stopped.");
