namespace Pawnhollow.Core;

/// <summary>Deletes the progress of a profile. If no such command is bound, parents don't see the option.</summary>
public interface IResetProgressionCommand : ICommand;
