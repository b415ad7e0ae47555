namespace Pawnhollow;

/// <summary>On somebody who comes along, once the child has met him on a board.</summary>
public interface ICompanion
{
    /// <summary>Himself, as the child will have him.</summary>
    Item Self { get; }
}
