namespace Pawnhollow.Engine;

/// <summary>Runs through a routine that was stopped, so that its finally blocks run. Not a failure.</summary>
public sealed class RoutineStoppedException(string what) : OperationCanceledException($"{what} was stopped.");
