namespace Pawnhollow;

/// <summary>What a piece says.</summary>
public class ChessPieceBubble : Component
{
    public virtual string Title { get; set; } = "";
}
