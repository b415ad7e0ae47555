namespace Pawnhollow;

/// <summary>Logs the start, end and cancellation of matches as analytics events.</summary>
public sealed class GameAnalyticsController : Component
{
    [Inject] private readonly MultiplayerController controller = null!;
    [Inject] private readonly MultiplayerSettings settings = null!;
    [Inject] private readonly IAnalytics analytics = null!;

    private bool IsTwoPlayer => settings.MatchType == MatchType.HumanVsHuman;

    private string Opponent => settings.Challenger?.Name ?? "human";

    protected override void OnCreated()
    {
        controller.MatchStarted += _ =>
        {
            analytics.LogEvent("Start Arena Match", new Dictionary<string, object> { ["opponent"] = Opponent });
            return Task.CompletedTask;
        };
        controller.MatchEnded += winner =>
        {
            analytics.LogEvent("Finish Arena Match", new Dictionary<string, object>(BattleParameters(controller.Board!))
            {
                ["winner"] = winner switch { Winner.White => "white", Winner.Black => "black", _ => "draw" },
            });
            return Task.CompletedTask;
        };
        controller.MatchCanceled += board => analytics.LogEvent("Cancel Arena Match", BattleParameters(board));
    }

    private Dictionary<string, object> BattleParameters(ChessEngine.Board board) => new()
    {
        ["opponent"] = Opponent,
        ["total_moves"] = board.AllGameMoves.Count,
        [IsTwoPlayer ? "selected_pov" : "human_color"] =
            IsTwoPlayer ? settings.IsPlayersOnSameSide ? "side_by_side" : "opposite" : settings.IsHumanWhite ? "white" : "black",
    };
}
