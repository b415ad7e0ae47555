using System.Globalization;
using Pawnhollow.Scenes;

namespace Pawnhollow;

/// <summary>
/// Loads the parts of the story worlds and remembers in the profile where the player is. Belongs to the profile, so it outlives the scenes
/// of the story.
/// </summary>
public sealed class WorldSystem(SceneSystem sceneSystem, WorldSettings settings, ProfileStatusManager progress, StoryPositionReader reader,
    RoutineScope routineScope)
{
    private readonly List<WorldContext> worldContexts = [];

    /// <summary>Raised when a part of a world has been loaded.</summary>
    public event Action<WorldContext>? WorldLoaded;

    public event Action<WorldContext>? WorldUnloaded;

    public IReadOnlyList<World> Worlds => settings.Worlds;

    public World? CurrentWorld { get; private set; }

    public int CurrentWorldChunkIndex { get; private set; }

    /// <summary>The loaded parts in loading order: one, or two while one replaces the other.</summary>
    public IReadOnlyList<WorldContext> WorldContexts => worldContexts;

    /// <summary>The pieces that the current part requires.</summary>
    public IReadOnlyList<InventoryPieceRequirement> InventoryPieceRequirements =>
        CurrentWorld?.Chunks.ElementAtOrDefault(CurrentWorldChunkIndex)?.RequiredPieces ?? [];

    /// <summary>The world and part of a scene, or null if it belongs to no world.</summary>
    public (World World, int Chunk)? Find(string scene) => settings.Find(scene);

    /// <summary>Loads the saved position, or the start if there is none or it no longer exists.</summary>
    public SceneAsyncOperation Continue()
    {
        var (world, chunk) = reader.Find(progress.Status.Save);
        return LoadWorld(world, chunk);
    }

    /// <summary>Loads a part of a world in place of the current one.</summary>
    public SceneAsyncOperation LoadWorld(World world, int worldChunkIndex)
    {
        if (worldContexts.Exists(context => context.World == world && context.Chunk == worldChunkIndex))
            throw new ArgumentException($"World {world}({worldChunkIndex}) is already loaded", nameof(world));
        if (worldChunkIndex < 0 || worldChunkIndex >= world.Chunks.Count)
        {
            throw new ArgumentOutOfRangeException(nameof(worldChunkIndex), worldChunkIndex,
                $"world.Chunks.Count: {world.Chunks.Count} <= worldChunkIndex: {worldChunkIndex}");
        }
        var operation = sceneSystem.LoadScene(world.Chunks[worldChunkIndex].Scene.ToString());
        var before = (World: CurrentWorld, Chunk: CurrentWorldChunkIndex);
        SetPosition(world, worldChunkIndex);
        _ = routineScope.Run(async () =>
        {
            await Until(() => operation.IsDone || operation.Failure is not null);
            // The load failed: restore the previous position, also in the save.
            if (operation.Failure is not null && before.World is not null) SetPosition(before.World, before.Chunk);
        });
        return operation;
    }

    public override string ToString() => $"CurrentWorld {CurrentWorld?.Name ?? "null"} Index {CurrentWorldChunkIndex}";

    internal void Register(WorldContext context)
    {
        // The scene may have been loaded directly instead of by `LoadWorld`.
        SetPosition(context.World, context.Chunk);
        worldContexts.Add(context);
        WorldLoaded.Raise(context);
    }

    internal void Unregister(WorldContext context)
    {
        worldContexts.Remove(context);
        WorldUnloaded.Raise(context);
    }

    private void SetPosition(World world, int chunk)
    {
        if (CurrentWorld == world && CurrentWorldChunkIndex == chunk) return;
        (CurrentWorld, CurrentWorldChunkIndex) = (world, chunk);
        var place = string.Create(CultureInfo.InvariantCulture, $"{chunk} {world.Name}");
        // Opening a game must not change its save. See SaveSerializer.
        if (progress.Status.Save?.Entities.Contains(new(StoryPositionReader.SaveGuid, place)) == true) return;
        progress.Change(status => (status.Save ??= new Core.Save()).SetSaveEntityData(StoryPositionReader.SaveGuid, place));
    }
}
