using System.Diagnostics;

namespace Pawnhollow;

/// <summary>
/// Saves the world after each move, battle and change of the inventory, because a child may close the game at any time. Saves at the end of
/// the frame, after all event handlers, so that a save never holds half of a change.
/// </summary>
public sealed class SaveAutoSystem : Component
{
    [Inject] private readonly InventorySystem inventorySystem = null!;
    [Inject] private readonly PlayerPieceSystem playerSystem = null!;
    [Inject] private readonly SaveSystem saveSystem = null!;
    [Inject(Optional = true)] private readonly IDataStorageManager? storages = null;
    [Inject(Optional = true)] private readonly BoardSequence? sequence = null;

    private double lastSave;
    private bool mustSave;

    /// <summary>
    /// Minimum time between a save and the next one after a move, in seconds. By default each move is saved: that takes a quarter of a
    /// millisecond.
    /// </summary>
    public double AutoSaveInterval { get; init; }

    /// <summary>Types of items whose gain or loss is saved. Null for all.</summary>
    public IReadOnlyList<ItemType>? AutoSaveItemTypes { get; init; }

    /// <summary>Single items that are saved too, although <see cref="AutoSaveItemTypes"/> lacks their type.</summary>
    public IReadOnlyList<Item> AutoSaveItems { get; init; } = [];

    /// <summary>Saves at the end of this frame.</summary>
    public void SaveSoon() => mustSave = true;

    /// <summary>Saves at the end of this frame if the last save is at least <see cref="AutoSaveInterval"/> seconds ago.</summary>
    public void SaveIfTimeElapsed()
    {
        if (Game.Clock.Time - lastSave >= AutoSaveInterval) SaveSoon();
    }

    protected override void OnCreated() => Game.MemoryLow += SaveNow;

    /// <summary>Runs after the world was loaded.</summary>
    protected override void OnStarted()
    {
        inventorySystem.ItemAmounted += OnItemAmounted;
        playerSystem.PlayerValidatedPositionChanged += OnMoved;
        if (sequence is not null) sequence.Changed += _ => SaveSoon();
        foreach (var battle in GameObject.Scene.All<BattleRuler>(includeInactive: true))
        {
            battle.BattleWon += SaveSoon;
            battle.BattleEnded += _ => SaveSoon();
        }
        foreach (var world in GameObject.Scene.All<LeaderModeRules>(includeInactive: true)) world.Published += OnTurn;
        SaveSoon();
    }

    protected override void LateUpdate()
    {
        if (mustSave) Save();
    }

    protected override void OnDestroyed()
    {
        Game.MemoryLow -= SaveNow;
        inventorySystem.ItemAmounted -= OnItemAmounted;
        playerSystem.PlayerValidatedPositionChanged -= OnMoved;
    }

    private void Save()
    {
        mustSave = false;
        var start = Stopwatch.GetTimestamp();
        saveSystem.Save();
        lastSave = Game.Clock.Time;
        if (!saveSystem.Settings.DebugLogMessages) return;
        Game.Log.Info($"saveSystem.Save() took : {(int)Stopwatch.GetElapsedTime(start).TotalMilliseconds} milliseconds in {GameObject.Scene.Name}");
    }

    /// <summary>The device is low on memory and may kill the game before the next frame, so write the file as well.</summary>
    private void SaveNow()
    {
        Game.Log.Info("SaveAutoSystem : Low memory detected -> ForceSave");
        Save();
        storages?.PersistChanges();
    }

    private void OnItemAmounted(ItemChange change)
    {
        if (AutoSaveItemTypes?.Contains(change.Item.ItemType) != false || AutoSaveItems.Contains(change.Item)) SaveSoon();
    }

    private void OnMoved(BoardPiecePlayer player) => SaveIfTimeElapsed();

    /// <summary>Treats the start of the player's turn as a move, because other pieces may have moved even if the player's has not.</summary>
    private Task OnTurn(PlayEvent moment)
    {
        if (moment is PlayEvent.PieceSelected { Piece: not null }) SaveIfTimeElapsed();
        return Task.CompletedTask;
    }
}
