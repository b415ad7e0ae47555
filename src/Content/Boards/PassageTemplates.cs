using Pawnhollow.Core;

namespace Pawnhollow.Content;

/// <summary>
/// Gates that stand open: behind a passage lies another board, or another end of the same one, behind a way on the next part of the world.
/// </summary>
public static class PassageTemplates
{
    /// <summary>The piece goes along as what it is, and sees only the board on which it is.</summary>
    private static readonly BoardTransition Through = new()
    {
        KeepCurrentPlayer = true,
        ActiveLayerTo = true,
        Audio = new AudioEvent("effects/gate"),
    };

    public static void AddTo(Catalogue content)
    {
        foreach (var landscape in Landscapes.Names)
        {
            content.Add<ObjectTemplate>($"{landscape}/passage", placementContext =>
            {
                var gate = Gate(landscape, new Animator(new AnimatorState("Open", "opened")), Passage(placementContext));
                // Through it one sees the warm light in a house, or the open air.
                gate.FindBelow<Puppet>()!.Show(placementContext.Board.Interior ? "view-out" : "view-in");
                return gate;
            });
            content.Add<ObjectTemplate>($"{landscape}/way-on", placementContext => WayOn(landscape, placementContext.Plan.Settings));
        }
    }

    /// <summary>Its setting "to" points to the passage at the other end.</summary>
    private static BoardTransitioner Passage(PlacementContext placementContext)
    {
        if (placementContext.Plan.Settings.Object("to") == 0)
            throw new MapException("\"to\" is missing: it points to the passage at the other end.");
        var passage = new BoardTransitioner { Transition = Through };
        placementContext.Link("to", other =>
            (passage.BoardToEnter, passage.NewPosition) = (other.FindAbove<Board>()!, other.Get<BoardPiece>().Cell));
        return passage;
    }

    /// <summary>Its setting "back" names the scene of an earlier chapter; without it the story goes on there.</summary>
    private static GameObject WayOn(string landscape, MapProperties settings)
    {
        var back = settings.Text("back");
        var gate = Gate(landscape, StoryGate.States(), new StoryGate(), new BoardWorldTransitioner { Back = back.Length > 0 ? back : null });
        if (back.Length > 0) gate.FindBelow<Puppet>()!.Show("view-back");
        return gate;
    }

    private static GameObject Gate(string landscape, Animator animator, params Component[] components) =>
        new("Gate", [new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true }, new BoardObjectRenderer(), .. components])
        {
            BodyFactory.Body(new Puppet($"{landscape}/things/gate"), animator),
        };
}
