namespace Pawnhollow;

/// <summary>The choices for the next match: players, colours, outfits and arena. Changes take effect at once.</summary>
public sealed class MultiplayerSettings
{
    private readonly MatchSide human;

    /// <param name="challengers">The computer opponents, from the weakest to the strongest. The first one is the default.</param>
    /// <param name="arenas">The available arenas.</param>
    /// <param name="outfits">The outfits that the player owns.</param>
    /// <param name="own">The player's current outfit.</param>
    public MultiplayerSettings(
        IReadOnlyList<Challenger> challengers, IReadOnlyList<BattleArena> arenas, IReadOnlyList<Outfit> outfits, Outfit own)
    {
        (Challengers, Arenas, Outfits) = (challengers, arenas, outfits);
        White = human = new MatchSide(null, own);
        Black = SideOf(challengers[0]);
        Arena = arenas[0];
    }

    /// <summary>Raised when the player or outfit of a side changes; true for white.</summary>
    public event Action<bool>? SideChanged;

    public event Action<BattleArena>? ArenaChanged;

    public IReadOnlyList<Challenger> Challengers { get; }

    public IReadOnlyList<BattleArena> Arenas { get; }

    public IReadOnlyList<Outfit> Outfits { get; }

    public MatchSide White { get; private set; }

    public MatchSide Black { get; private set; }

    /// <summary>Whether the human player, or the first of two, plays white.</summary>
    public bool IsHumanWhite { get; private set; } = true;

    /// <summary>Whether two human players sit side by side. Otherwise the screen lies between them.</summary>
    public bool IsPlayersOnSameSide { get; set; } = true;

    public MatchType MatchType => (White.IsHuman, Black.IsHuman) switch
    {
        (true, true) => MatchType.HumanVsHuman,
        (false, false) => MatchType.AIVsAI,
        _ => MatchType.HumanVsAI,
    };

    /// <summary>The computer opponent, or null for a second human player.</summary>
    public Challenger? Challenger
    {
        get => Side(!IsHumanWhite).Challenger;
        set
        {
            // Changing between a human and a computer opponent gives white to the first player again.
            if (value is null != (Challenger is null) && !IsHumanWhite) SwapColors();
            if (value != Challenger) Set(!IsHumanWhite, SideOf(value));
        }
    }

    /// <summary>
    /// For testing: a computer player in place of the human one, so that two play against each other. Null restores the human player.
    /// </summary>
    public Challenger? Substitute
    {
        get => Side(IsHumanWhite).Challenger;
        set
        {
            if (value != Substitute) Set(IsHumanWhite, Side(IsHumanWhite) with { Challenger = value });
        }
    }

    public BattleArena Arena
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            ArenaChanged.Raise(value);
        }
    }

    public MatchSide Side(bool isWhite) => isWhite ? White : Black;

    public void SetOutfit(bool isWhite, Outfit outfit) => Set(isWhite, Side(isWhite) with { Outfit = outfit });

    /// <summary>Selects the next outfit for a side, from those of the player and the opponent's own.</summary>
    public void SetNextOutfit(bool isWhite)
    {
        var side = Side(isWhite);
        Outfit[] all = [.. Outfits.Append(side.Challenger?.Outfit ?? side.Outfit).Distinct()];
        SetOutfit(isWhite, all[(Array.IndexOf(all, side.Outfit) + 1) % all.Length]);
    }

    /// <summary>Swaps the colours. Both players keep their outfits.</summary>
    public void SwapColors()
    {
        IsHumanWhite = !IsHumanWhite;
        (White, Black) = (Black, White);
        SideChanged.Raise(true);
        SideChanged.Raise(false);
    }

    /// <summary>The side of an opponent in its own outfit. If it would look exactly like the player, it gets another one.</summary>
    private MatchSide SideOf(Challenger? challenger)
    {
        if (challenger is null) return human;
        var own = Side(IsHumanWhite);
        var side = new MatchSide(challenger, challenger.Outfit ?? own.Outfit);
        return side.Drawing != own.Drawing || side.Outfit != own.Outfit ? side
            : side with { Outfit = Outfits.FirstOrDefault(outfit => outfit != own.Outfit) ?? own.Outfit };
    }

    private void Set(bool isWhite, MatchSide side)
    {
        if (isWhite) White = side;
        else Black = side;
        SideChanged.Raise(isWhite);
    }
}
