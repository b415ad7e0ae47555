namespace Pawnhollow.Content;

/// <summary>
/// Shared state of the HUD: which screens cover the boards, and whether a battle is running there. The parts of the HUD read it in every
/// frame to decide whether they are visible.
/// </summary>
public sealed class HudState(ShopMenuView shop, NewCardView newCard) : Component
{
    private BattleRuler[] battles = [];
    private BattlePresenter[] presenters = [];

    /// <summary>The screens that hide the whole HUD: bag, map and won screen. Several can be open at once.</summary>
    public List<Sheet> Covers { get; } = [];

    /// <summary>Whether a screen hides the whole HUD.</summary>
    public bool IsCovered => Covers.Exists(IsShown);

    public bool IsShopOpen => IsShown(shop);

    public bool IsAnyScreenOpen => IsCovered || IsShopOpen || IsShown(newCard);

    /// <summary>Whether all pieces have left the piece bar for a battle that has not ended.</summary>
    public bool IsBarEmpty => Array.Exists(presenters, presenter => presenter.IsOpen);

    /// <summary>Whether a battle is being set up or in progress.</summary>
    public bool IsFighting => IsBarEmpty
        || Array.Exists(battles, battle => battle.BattleBoard.Controller is { CurrentState: BoardController.State.SettingUp });

    /// <summary>Whether a battle board is still in use. After a victory it is, until the pieces are back in their slots.</summary>
    public bool IsBattleBoardInUse => Array.Exists(battles, battle => battle.IsBoardInUse);

    protected override void OnStarted()
    {
        battles = [.. GameObject.Scene.All<BattleRuler>(includeInactive: true)];
        presenters = [.. GameObject.Scene.All<BattlePresenter>(includeInactive: true)];
    }

    /// <summary>Whether a screen is open. False as soon as it begins to close, so that the HUD fades in meanwhile.</summary>
    private static bool IsShown(Sheet screen) => screen is { IsOpen: true, IsClosing: false };
}
