namespace Pawnhollow.Core;

/// <summary>
/// Something to do that takes its time. Settings hold commands, so that a designer chooses what happens at a moment without
/// touching the service behind it, which fills in what the command needs.
/// </summary>
public interface ICommand
{
    /// <summary>Ends when it is done; tells the way there from 0 to 1.</summary>
    Task Execute(CancellationToken token = default, IProgress<float>? progress = null);
}
