namespace Pawnhollow.Content;

/// <summary>The third chapter: nine boards in a white land where everything slides, from a sledge to the gate of the castle.</summary>
public sealed class SnowChapter : Chapter
{
    public SnowChapter() : base("boards/snow.tmx", Snow.Landscape) => Horizon = [new("mountains", 5), new("castle")];
}
