namespace Pawnhollow.Galleries;

/// <summary>A board beside two battles: one against a king that guards his crown, and a hunt for a patrolling rabbit.</summary>
public sealed class FirstBattles() : BoardScene(
    Legend.Read("Beach", "~..\n.^.\n...\n.#.\n...\n...\n.K.\n...\n...\n.#.\n~..") with
    {
        Rules = "World",
        SubBoards =
        [
            Legend.Read("Battle", "~...~\n.R.p#\n.M.kC\n..#.#\n~...~", new Cell(3, 6)) with { Rules = "Battle" },
            Legend.Read("Hunt", "~.h...\n..T.T.\nM.....\nR.T.T.\n~.....", new Cell(3, 0)) with { Rules = "Hunt" },
        ],
    })
{
    private static readonly Cell[] PatrolPath = [new(7, 4), new(7, 2), new(7, 0), new(5, 0), new(5, 2), new(5, 4)];

    private static readonly BoardLegend Legend = new BoardLegend().Ground('.', "beach/sand").Ground('~', "beach/water", walkable: false)
        .Object('K', "Leader").Object('#', "beach/rock-1").Object('^', "beach/spikes").Object('T', "beach/rock-2").Object('M', "black k")
        .Object('R', "black r")
        .Object('k', "white k").Object('p', "white p").Object('C', "Crown")
        .Object('h', "Rabbit", definition => definition with { Waypoints = PatrolPath });
}
