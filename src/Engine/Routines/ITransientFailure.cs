namespace Pawnhollow.Engine;

/// <summary>
/// Marks exceptions with a temporary cause outside the game, such as a missing network connection. If no caller awaits the work that
/// failed, they are logged as information and not as errors.
/// </summary>
public interface ITransientFailure;
