using System.Globalization;

namespace Pawnhollow;

/// <summary>Reads from a save where the player continues the story. Also works for profiles that are not active.</summary>
public sealed class StoryPositionReader(WorldSettings settings, Catalogue content, Log log)
{
    /// <summary>The save ID of the position.</summary>
    internal const string SaveGuid = "world";

    /// <summary>Whether the part exists and has a scene. A world can list parts that are not made yet.</summary>
    public bool Exists((World World, int Chunk) part) => part.World.Chunks.ElementAtOrDefault(part.Chunk) is { } chunk
        && content.Has<SceneTemplate>(chunk.Scene.ToString());

    /// <summary>
    /// The scene in which the player continues. It is the opening film until the story has a save, which begins when the player leaves the
    /// film: if the game is closed earlier, the film starts again.
    /// </summary>
    public string SceneOf(IReadOnlyProfileStatus status) =>
        settings.Opening is { } opening && (status.IsFirstLaunch || status.Save?.Entities.Count is not > 0)
            ? opening
            : SceneOf(status.Save);

    /// <summary>The scene of the part in which the player continues.</summary>
    public string SceneOf(Core.Save? save)
    {
        var (world, chunk) = Find(save);
        return world.Chunks[chunk].Scene.ToString();
    }

    /// <summary>The saved position, or the start if there is none or it no longer exists.</summary>
    public (World World, int Chunk) Find(Core.Save? save)
    {
        var start = (settings.StartWorld, settings.StartWorldChunkIndex);
        if (save is null || !save.ContainsSaveEntity(SaveGuid)) return start;
        var place = save.GetSaveEntityData(SaveGuid);
        if (place.Split(' ', 2) is [var number, var name] && int.TryParse(number, CultureInfo.InvariantCulture, out var chunk)
            && settings.Worlds.FirstOrDefault(world => world.Name == name) is { } known && Exists((known, chunk)))
            return (known, chunk);
        var all = string.Join(", ", settings.Worlds.Select(world => $"0 to {world.Chunks.Count - 1} {world}"));
        log.Error($"Unknown chapter \"{place}\" in the save (known: {all}). Starting from the first chapter.");
        return start;
    }
}
