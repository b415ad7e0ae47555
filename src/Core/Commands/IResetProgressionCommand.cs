namespace Pawnhollow.Core;

/// <summary>Begins a child's progress anew. Where none is bound, parents are not offered to do so.</summary>
public interface IResetProgressionCommand : ICommand;
