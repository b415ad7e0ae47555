namespace Pawnhollow.Content;

/// <summary>Open gates. A passage leads to another board, or to another place on the same one; a way-on leads to another chapter.</summary>
public static class PassageTemplates
{
    /// <summary>
    /// The transition through a passage. The player keeps its current piece, and only the board with that piece is visible.
    /// </summary>
    private static readonly BoardTransition Transition = new()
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
                // The opening shows what is on the other side: the warm light of a house, or the open air.
                gate.FindBelow<Puppet>()!.Show(placementContext.Board.Interior ? "view-out" : "view-in");
                return gate;
            });
            content.Add<ObjectTemplate>($"{landscape}/way-on", placementContext => Exit(landscape, placementContext.Definition.Settings));
        }
    }

    /// <summary>Creates the transition of a passage. The setting <c>to</c> points to the passage at the other end.</summary>
    private static BoardTransitioner Passage(PlacementContext placementContext)
    {
        if (placementContext.Definition.Settings.Object("to") == 0)
            throw new MapException("\"to\" is missing: it points to the passage at the other end.");
        var passage = new BoardTransitioner { Transition = Transition };
        placementContext.Link("to", other =>
            (passage.BoardToEnter, passage.NewPosition) = (other.FindAbove<Board>()!, other.Get<BoardPiece>().Cell));
        return passage;
    }

    /// <summary>Creates a gate to the next chapter, or to the earlier one whose scene the setting <c>back</c> names.</summary>
    private static GameObject Exit(string landscape, MapProperties settings)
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
