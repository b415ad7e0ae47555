using Pawnhollow.Scenes;

namespace Pawnhollow.Content;

/// <summary>The worlds that a child walks through, with the scenes of their parts in the order of the story.</summary>
public static class Worlds
{
    public static readonly World Story = new("Pawnhollow",
    [
        new(new SceneField(nameof(BeachChapter))) { StartPosition = new Cell(6, 3).Centre },
    ]);

    public static void Install(Container services) => services.Bind(new WorldSettings(Story));
}
