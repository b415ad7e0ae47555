namespace Pawnhollow;

/// <summary>What a slip of paper over a trader says.</summary>
public enum TradingBubbleType
{
    /// <summary>The price.</summary>
    Trading,

    /// <summary>That one fights there, and what it costs.</summary>
    Battle,
}
