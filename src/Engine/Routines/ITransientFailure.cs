namespace Pawnhollow.Engine;

/// <summary>
/// Marks exceptions that say nothing about the game, such as a missing network. In work for which nobody waits they are only a note in the log.
/// </summary>
public interface ITransientFailure;
