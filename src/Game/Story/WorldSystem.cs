using System.Globalization;
using Pawnhollow.Scenes;

namespace Pawnhollow;

/// <summary>
/// Brings the child from one part of a world to the next, and back to where it was the last time. It belongs to the child, above all
/// scenes in which that plays, so it goes on while they come and go.
/// </summary>
public sealed class WorldSystem(SceneSystem sceneSystem, WorldSettings settings, ProfileStatusManager progress, StoryPositionReader reader, RoutineScope routineScope)
{
    private readonly List<WorldContext> worldContexts = [];

    /// <summary>A part of a world has come.</summary>
    public event Action<WorldContext>? WorldLoaded;

    public event Action<WorldContext>? WorldUnloaded;

    public IReadOnlyList<World> Worlds => settings.Worlds;

    public World? CurrentWorld { get; private set; }

    public int CurrentWorldChunkIndex { get; private set; }

    /// <summary>Those that are there, in the order in which they came: one, or two while one takes the place of the other.</summary>
    public IReadOnlyList<WorldContext> WorldContexts => worldContexts;

    /// <summary>What the child owns at least where it plays now.</summary>
    public IReadOnlyList<InventoryPieceRequirement> InventoryPieceRequirements =>
        CurrentWorld?.Chunks.ElementAtOrDefault(CurrentWorldChunkIndex)?.RequiredPieces ?? [];

    /// <summary>Which part of which world a scene is, if it is one.</summary>
    public (World World, int Chunk)? Find(string scene) => settings.Find(scene);

    /// <summary>Goes on where the child was, or begins. A place that no longer exists is the beginning, too.</summary>
    public SceneAsyncOperation Continue()
    {
        var (world, chunk) = reader.Find(progress.Status.Save);
        return LoadWorld(world, chunk);
    }

    /// <summary>Brings a part of a world in place of the one that is there.</summary>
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
        Enter(world, worldChunkIndex);
        _ = routineScope.Run(async () =>
        {
            await Until(() => operation.IsDone || operation.Failure is not null);
            // Who can't come there goes on where it was, also the next time.
            if (operation.Failure is not null && before.World is not null) Enter(before.World, before.Chunk);
        });
        return operation;
    }

    public override string ToString() => $"CurrentWorld {CurrentWorld?.Name ?? "null"} Index {CurrentWorldChunkIndex}";

    internal void Register(WorldContext context)
    {
        // Its scene may have been opened without asking here.
        Enter(context.World, context.Chunk);
        worldContexts.Add(context);
        WorldLoaded.Raise(context);
    }

    internal void Unregister(WorldContext context)
    {
        worldContexts.Remove(context);
        WorldUnloaded.Raise(context);
    }

    private void Enter(World world, int chunk)
    {
        if (CurrentWorld == world && CurrentWorldChunkIndex == chunk) return;
        (CurrentWorld, CurrentWorldChunkIndex) = (world, chunk);
        var place = string.Create(CultureInfo.InvariantCulture, $"{chunk} {world.Name}");
        progress.Change(status => (status.Save ??= new Core.Save()).SetSaveEntityData(StoryPositionReader.SaveGuid, place));
    }
}
