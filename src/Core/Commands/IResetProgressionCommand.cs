namespace Pawnhollow.Core;

/// <summary>Deletes the progress of a profile. If no such command is bound, the settings don't show the option.</summary>
public interface IResetProgressionCommand : ICommand;
