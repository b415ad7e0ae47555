namespace Pawnhollow.Engine;

/// <summary>The shapes of windows for which screens are laid out.</summary>
public enum ScreenShape
{
    /// <summary>Like 16:9.</summary>
    Wide,

    /// <summary>Like 4:3.</summary>
    Standard,

    /// <summary>Like a phone held upright, 9:16.</summary>
    Portrait,
}
