namespace Pawnhollow;

/// <summary>Marks a friend on a board who comes along once the child has met him.</summary>
public interface IRecruit
{
    /// <summary>Himself, as the child will have him.</summary>
    Item Self { get; }
}
