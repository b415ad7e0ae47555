namespace Pawnhollow;

/// <summary>Lets something pulse as long as it is switched on.</summary>
public class BlinkSprite : Component
{
    public Thing? ToBlink { get; set; }
}
