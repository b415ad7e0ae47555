namespace Pawnhollow.Engine;

/// <summary>How a visual is cut by the masks around it. The numbers are stored in settings.</summary>
public enum Masking
{
    None = 0,
    Inside = 1,
    Outside = 2,
}
