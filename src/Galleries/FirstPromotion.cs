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
        .Thing('K', "Leader").Thing('#', "beach/rock-1")
        .Thing('M', "black k").Thing('P', "black p").Thing('k', "white k").Thing('+', "Promotion");
}
