namespace Pawnhollow;

/// <summary>What has been chosen for the next match: who plays each side, what he wears, and where. Each choice counts at once.</summary>
public sealed class MultiplayerSettings
{
    private readonly MatchSide child;
    private MatchSide white;
    private MatchSide black;
    private BattleArena arena;

    /// <param name="challengers">From the weakest to the strongest. The first one is chosen until the child chooses another.</param>
    /// <param name="arenas">Where one can play.</param>
    /// <param name="outfits">Those that the child owns.</param>
    /// <param name="own">What its king wears.</param>
    public MultiplayerSettings(
        IReadOnlyList<Challenger> challengers, IReadOnlyList<BattleArena> arenas, IReadOnlyList<Outfit> outfits, Outfit own)
    {
        (Challengers, Arenas, Outfits) = (challengers, arenas, outfits);
        white = child = new MatchSide(null, own);
        black = SideOf(challengers[0]);
        arena = arenas[0];
    }

    /// <summary>Another player or outfit is to be seen on that side: true for white.</summary>
    public event Action<bool>? SideChanged;

    public event Action<BattleArena>? ArenaChanged;

    public IReadOnlyList<Challenger> Challengers { get; }

    public IReadOnlyList<BattleArena> Arenas { get; }

    public IReadOnlyList<Outfit> Outfits { get; }

    public MatchSide White => white;

    public MatchSide Black => black;

    /// <summary>Whether the child, or the first of two, begins.</summary>
    public bool IsHumanWhite { get; private set; } = true;

    /// <summary>Whether two children sit side by side before the screen, or opposite each other with the screen between them.</summary>
    public bool IsPlayersOnSameSide { get; set; } = true;

    public MatchType MatchType => (white.IsHuman, black.IsHuman) switch
    {
        (true, true) => MatchType.HumanVsHuman,
        (false, false) => MatchType.AIVsAI,
        _ => MatchType.HumanVsAI,
    };

    /// <summary>Who plays against the child; none is a friend at the same screen.</summary>
    public Challenger? Challenger
    {
        get => Side(!IsHumanWhite).Challenger;
        set
        {
            // When a rival takes the place of a friend, or the other way round, the child begins.
            if (value is null != (Challenger is null) && !IsHumanWhite) SwapColors();
            if (value != Challenger) Set(!IsHumanWhite, SideOf(value));
        }
    }

    /// <summary>For testers: a rival who sits in the seat of the child, so that the computer plays alone; none gives it back.</summary>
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
        get => arena;
        set
        {
            if (arena == value) return;
            arena = value;
            ArenaChanged.Raise(value);
        }
    }

    public MatchSide Side(bool isWhite) => isWhite ? white : black;

    public void SetOutfit(bool isWhite, Outfit outfit) => Set(isWhite, Side(isWhite) with { Outfit = outfit });

    /// <summary>Gives a side the next thing to wear: what the child owns, and what a rival has brought along.</summary>
    public void SetNextOutfit(bool isWhite)
    {
        var side = Side(isWhite);
        Outfit[] all = [.. Outfits.Append(side.Challenger?.Outfit ?? side.Outfit).Distinct()];
        SetOutfit(isWhite, all[(Array.IndexOf(all, side.Outfit) + 1) % all.Length]);
    }

    /// <summary>The two change sides. Each keeps what it wears.</summary>
    public void SwapColors()
    {
        IsHumanWhite = !IsHumanWhite;
        (white, black) = (black, white);
        SideChanged.Raise(true);
        SideChanged.Raise(false);
    }

    /// <summary>He wears what he brings along. Only one who looks like the child finds something else when the child wears the same.</summary>
    private MatchSide SideOf(Challenger? challenger)
    {
        if (challenger is null) return child;
        var own = Side(IsHumanWhite);
        var side = new MatchSide(challenger, challenger.Outfit ?? own.Outfit);
        return side.Drawing != own.Drawing || side.Outfit != own.Outfit ? side
            : side with { Outfit = Outfits.FirstOrDefault(outfit => outfit != own.Outfit) ?? own.Outfit };
    }

    private void Set(bool isWhite, MatchSide side)
    {
        if (isWhite) white = side;
        else black = side;
        SideChanged.Raise(isWhite);
    }
}
