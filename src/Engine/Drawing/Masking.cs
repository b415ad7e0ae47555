namespace Pawnhollow.Engine;

/// <summary>How masks clip a visual.</summary>
public enum Masking
{
    None = 0,
    Inside = 1,
    Outside = 2,
}
