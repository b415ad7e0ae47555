namespace Pawnhollow;

/// <summary>
/// Decides when the world is saved: whenever the child has won something, comes to another board, or has walked for a while. A save
/// is taken at the end of the frame, when everybody has heard of what has happened, so that it never holds half of it.
/// </summary>
public sealed class SaveAutoSystem : Component
{
    [Inject] private readonly InventorySystem inventorySystem = null!;
    [Inject] private readonly PlayerPieceSystem playerSystem = null!;
    [Inject] private readonly SaveSystem saveSystem = null!;
    [Inject(Optional = true)] private readonly IDataStorageManager? storages = null;
    [Inject(Optional = true)] private readonly BoardSequence? sequence = null;

    private BattleRuler[] battles = [];
    private double lastSave;
    private bool mustSave;

    /// <summary>After so many seconds without a save, the next move is saved.</summary>
    public double AutoSaveInterval { get; init; } = 15;

    /// <summary>When the child gets or loses one of these, the world is saved.</summary>
    public IReadOnlyList<Item> AutoSaveItems { get; init; } = [];

    /// <inheritdoc cref="AutoSaveItems"/>
    public IReadOnlyList<ItemType> AutoSaveItemTypes { get; init; } = [];

    /// <summary>Saves at the end of this frame.</summary>
    public void SaveSoon() => mustSave = true;

    protected override void OnCreated() => Game.MemoryLow += SaveNow;

    /// <summary>By now the world has been loaded.</summary>
    protected override void OnStarted()
    {
        inventorySystem.ItemAmounted += OnItemAmounted;
        playerSystem.PlayerValidatedPositionChanged += OnMoved;
        if (sequence is not null) sequence.Changed += OnBoardChanged;
        battles = [.. GameObject.Scene.All<BattleRuler>(includeInactive: true)];
        foreach (var battle in battles) battle.BattleWon += SaveSoon;
        foreach (var battle in battles) battle.BattleEnded += OnBattleEnded;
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
        saveSystem.Save();
        lastSave = Game.Clock.Time;
    }

    /// <summary>The device is about to end the game, and there may be no further frame.</summary>
    private void SaveNow()
    {
        Save();
        storages?.PersistChanges();
    }

    private void OnItemAmounted(ItemChange change)
    {
        if (AutoSaveItems.Contains(change.Item) || AutoSaveItemTypes.Contains(change.Item.ItemType)) SaveSoon();
    }

    private void OnBattleEnded(bool isWon) => SaveSoon();

    private void OnBoardChanged(Board board) => SaveSoon();

    /// <summary>Others may have moved, though the child's piece is where it was.</summary>
    private Task OnTurn(PlayEvent moment)
    {
        if (moment is PlayEvent.PieceSelected { Piece: not null }) SaveAfterMove();
        return Task.CompletedTask;
    }

    private void OnMoved(BoardPiecePlayer player) => SaveAfterMove();

    private void SaveAfterMove()
    {
        if (Game.Clock.Time - lastSave >= AutoSaveInterval) SaveSoon();
    }
}
