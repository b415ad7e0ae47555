namespace Pawnhollow.Galleries;

/// <summary>A battle in which a pawn is two cells away from promotion.</summary>
public sealed class FirstPromotion() : BoardScene(
    Legend.Read("Beach", "~..\n...\n.K.\n~..") with
    {
        Rules = "World",
        SubBoards = [Legend.Read("Battle", ".+..k\n.....\n.P...\n.M..#", new Cell(3, 0)) with { Rules = "Battle" }],
    })
{
    private static readonly BoardLegend Legend = new BoardLegend().Ground('.', "beach/sand").Ground('~', "beach/water", walkable: false)
        .Object('K', "Leader").Object('#', "beach/rock-1")
        .Object('M', "black k").Object('P', "black p").Object('k', "white k").Object('+', "Promotion");
}
