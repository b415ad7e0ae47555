namespace Pawnhollow.Core;

/// <summary>
/// An asynchronous action that can be part of settings: a designer chooses what happens at a certain moment, without changing the service
/// that runs it. A command that is created in code and needs services must be passed to <c>Container.Inject</c> first.
/// </summary>
public interface ICommand
{
    /// <summary>Returns when the command has finished. Reports its progress from 0 to 1.</summary>
    Task Execute(CancellationToken token = default, IProgress<float>? progress = null);
}
