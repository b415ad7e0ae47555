using Pawnhollow.ChessEngine;

namespace Pawnhollow.Content;

/// <summary>Debug tool for matches: starts them from positions that take long to reach, and ends them with any result.</summary>
public sealed class MultiplayerDebugSystem : Component
{
    private readonly StartGameController start;

    [Inject] private readonly MultiplayerController controller = null!;
    [Inject] private readonly MultiplayerSettings settings = null!;

    internal MultiplayerDebugSystem(StartGameController start) => this.start = start;

    /// <summary>Positions by name, each in FEN.</summary>
    public IReadOnlyList<(string Name, string Fen)> DebugStates { get; } =
    [
        ("Beginning", FenUtility.StartPosition),
        ("Mate in one", "6k1/5ppp/8/8/8/8/8/R6K w - - 0 1"),
        ("Stalemate in one", "7k/8/6K1/8/8/8/8/5Q2 w - - 0 1"),
        ("Promotion", "7k/PPPP4/8/8/8/8/pppp4/7K w - - 0 1"),
        ("Castles", "r3k2r/pppppppp/8/8/8/8/PPPPPPPP/R3K2R w KQkq - 0 1"),
        ("Fifty moves", "7k/8/8/8/8/8/R7/7K w - - 96 90"),
    ];

    /// <summary>Sets the position from which the next matches begin. Returns false if the FEN is invalid.</summary>
    public bool SetStartState(string name, string? fen)
    {
        if (string.IsNullOrEmpty(fen))
        {
            Game.Log.Error("Null or empty FEN given to debugState " + name);
            return false;
        }
        try
        {
            new ChessEngine.Board().LoadPosition(fen);
        }
        catch (FormatException exception)
        {
            Game.Log.Error($"The debug position \"{name}\" is not loaded. {exception.Message}");
            return false;
        }
        start.StartState = fen;
        return true;
    }

    public void ForceRestartWithState(int index)
    {
        if (index >= 0 && index < DebugStates.Count && SetStartState(DebugStates[index].Name, DebugStates[index].Fen)) start.Launch();
    }

    public void ForceRestartWithCustomState(string fen)
    {
        if (SetStartState("CustomState", fen)) start.Launch();
    }

    /// <summary>
    /// Two players, one player against a rival, or the computer against itself. The players of a running match change only with
    /// <see cref="ForceRestart"/>.
    /// </summary>
    public MatchType MatchType
    {
        get => settings.MatchType;
        set
        {
            settings.Substitute = null;
            settings.Challenger = value == MatchType.HumanVsHuman ? null : settings.Challenger ?? settings.Challengers[0];
            if (value == MatchType.AIVsAI) settings.Substitute = settings.Challengers[^1];
        }
    }

    /// <summary>Restarts the match with the current players.</summary>
    public void ForceRestart() => start.Launch();

    public void ForceMatchEnd(Winner winner) => controller.ForceMatchEnd(winner);
}
