/*
 * Builds a scrollable list once, when the page is created: for each chapter that has content, a
 * heading and a grid of board buttons. A world, a chunk and a board number together identify a
 * board, both for the jump and for highlighting the current one.
 */
namespace Pawnhollow;

/// <summary>Debug page with all boards of the story by chapter. A tap on one uses <see cref="LevelSkip"/> to go there.</summary>
public sealed class WorldDebugMenu : DebuggerMenu
{
    [Inject] private readonly WorldSettings settings = null!;
    [Inject] private readonly LevelSkip levelSkip = null!;
    /// <summary>
    /// Null where no such context is bound; then no board is highlighted.
    /// </summary>
    [Inject(Optional = true)] private readonly WorldContext? here = null;
    [Inject(Optional = true)] private readonly BoardSequence? sequence = null;

    protected override void OnCreated()
    {
        base.OnCreated();
        var chapters = new Column(4, "Chapters").Aligned(Anchor.TopLeft);
        foreach (var world in settings.Worlds)
        {
            // The values of Order are indices into Chunks, so chapters appear in the order of the
            // world, not of the array.
            foreach (var chunk in world.Order)
            {
                var scene = world.Chunks[chunk].Scene.ToString();
                // A world can list chapters that are not made yet.
                if (Game.Content.Find<SceneTemplate>(scene) is not IBoardPreviewSource source) continue;
                chapters.Add(MakeLabel(scene.Replace("Chapter", ""), 18).High(22).FillWidth());
                chapters.Add(MakeBoards(world, chunk, source).FillWidth());
            }
        }
        Add(MakeScrollable(chapters));
    }

    private Grid MakeBoards(World world, int chunk, IBoardPreviewSource source)
    {
        var grid = new Grid(gap: 5).Aligned(Anchor.TopLeft).For(one => Celled(one, 88, 92), one => Celled(one, 82, 76), one => Celled(one, 82, 100));
        // Only the first plan is listed. Numbers start at 0 here and in GoTo, but at 1 in button
        // names: chunk 0, number 2 is "board 1.3".
        foreach (var (number, definition) in source.ReadPlans(Game.Settings.AssetsFolder)[0].SubBoards.Index())
        {
            // Without a sequence, the index is null and equals no number.
            var isHere = here is not null && here.World == world && here.Chunk == chunk && sequence?.CurrentIndex == number;
            grid.Add(new Button(isHere ? "interface/children#chosen-line" : "interface/children#line", name: $"board {chunk + 1}.{number + 1}", clicked: () =>
            {
                // Not awaited, so the menu closes without waiting for the jump.
                _ = levelSkip.GoTo(world, chunk, number);
                CloseMenu();
            }).Holding(
                new BoardThumbnail(definition, source.Squares) { Touchable = false }.Fill(6, 4, 6, 38),
                new Label(definition.Name, 14) { UsesTextFont = true, Touchable = false, SmallestSize = 10 }.High(31).At(Anchor.Bottom, 0, 7)
                    .FillWidth(4, 4)));
        }
        return grid;
    }

    /// <summary>
    /// Changes the given grid and returns the same one, so that it fits in an expression.
    /// </summary>
    private static Grid Celled(Grid grid, float width, float height)
    {
        grid.CellSize = new(width, height);
        return grid;
    }
}
