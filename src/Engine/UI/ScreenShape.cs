namespace Pawnhollow.Engine;

/// <summary>Aspect ratios with a layout of their own.</summary>
public enum ScreenShape
{
    /// <summary>About 16:9.</summary>
    Wide,

    /// <summary>About 4:3.</summary>
    Standard,

    /// <summary>About 9:16, such as a phone held upright.</summary>
    Portrait,
}
