using System.Globalization;

namespace Pawnhollow;

/// <summary>Reads from what is saved of a child where in the story it goes on, whether it plays or not.</summary>
public sealed class StoryPositionReader(WorldSettings settings, Catalogue content, Log log, StoryLauncherSettings? door = null)
{
    /// <summary>Under this name a save remembers where the child is.</summary>
    internal const string SaveGuid = "world";

    /// <summary>Whether there is such a part of a world, and a scene for it. A story can name parts that have yet to come.</summary>
    public bool Exists((World World, int Chunk) part) => part.World.Chunks.ElementAtOrDefault(part.Chunk) is { } chunk
        && content.Has<SceneTemplate>(chunk.Scene.ToString());

    /// <summary>The scene in which the child goes on. One that has never played sees the opening first.</summary>
    public string SceneOf(IReadOnlyProfileStatus status) =>
        status.IsFirstLaunch && door?.Opening is { } opening ? opening : SceneOf(status.Save);

    /// <summary>The part of the world in which a child with this save goes on.</summary>
    public string SceneOf(Core.Save? save)
    {
        var (world, chunk) = Find(save);
        return world.Chunks[chunk].Scene.ToString();
    }

    /// <summary>Where the child was. Without a save, and where that place no longer exists, it is the beginning.</summary>
    public (World World, int Chunk) Find(Core.Save? save)
    {
        var start = (settings.StartWorld, settings.StartWorldChunkIndex);
        if (save is null || !save.ContainsSaveEntity(SaveGuid)) return start;
        var place = save.GetSaveEntityData(SaveGuid);
        if (place.Split(' ', 2) is [var number, var name] && int.TryParse(number, CultureInfo.InvariantCulture, out var chunk)
            && settings.Worlds.FirstOrDefault(world => world.Name == name) is { } known && Exists((known, chunk)))
            return (known, chunk);
        var all = string.Join(", ", settings.Worlds.Select(world => $"0 to {world.Chunks.Count - 1} {world}"));
        log.Error($"The child was in \"{place}\", which does not exist (any more). Known are {all}. It begins anew.");
        return start;
    }
}
