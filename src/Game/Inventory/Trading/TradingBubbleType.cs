namespace Pawnhollow;

/// <summary>Content of a price bubble.</summary>
public enum TradingBubbleType
{
    /// <summary>Only the price.</summary>
    Trading,

    /// <summary>A battle icon and the price.</summary>
    Battle,
}
