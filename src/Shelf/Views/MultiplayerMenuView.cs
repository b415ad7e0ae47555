namespace Pawnhollow.Shelf;

/// <summary>
/// A menu of several layers, one visible at a time, with buttons for next, back and start. Back on the first layer cancels the menu.
/// </summary>
/// <param name="layers">From the first to the last.</param>
public sealed class MultiplayerMenuView(IReadOnlyList<ViewAsync> layers, Button nextButton, Button precButton, Button startButton) : View
{
    public int CurrentViewIndex { get; private set; }

    public event Action? GameStarted;

    /// <summary>Raised with the index of the new layer.</summary>
    public event Action<int>? LayerChanged;

    public event Action? Cancelled;

    public void NextLayer()
    {
        if (CurrentViewIndex < layers.Count - 1) Turn(CurrentViewIndex + 1);
    }

    public void PrecLayer()
    {
        if (CurrentViewIndex == 0) Cancelled.Raise();
        else Turn(CurrentViewIndex - 1);
    }

    public void StartGame() => GameStarted.Raise();

    protected override void OnCreated()
    {
        nextButton.Clicked += NextLayer;
        precButton.Clicked += PrecLayer;
        startButton.Clicked += StartGame;
        VisibleAnimated += Follow;
        RefreshNavigationButtons();
    }

    protected override void OnDestroyed()
    {
        nextButton.Clicked -= NextLayer;
        precButton.Clicked -= PrecLayer;
        startButton.Clicked -= StartGame;
        VisibleAnimated -= Follow;
    }

    private void Turn(int index)
    {
        Show(CurrentViewIndex, false);
        CurrentViewIndex = index;
        Show(index, true);
        LayerChanged.Raise(index);
        RefreshNavigationButtons();
    }

    /// <summary>Shows and hides the current layer together with the menu.</summary>
    private void Follow(bool visible)
    {
        Show(CurrentViewIndex, visible);
        RefreshNavigationButtons();
    }

    private void Show(int index, bool visible) => _ = layers[index].Run(() => layers[index].AnimateVisible(visible));

    private void RefreshNavigationButtons()
    {
        nextButton.GameObject.Active = CurrentViewIndex < layers.Count - 1;
        startButton.GameObject.Active = CurrentViewIndex == layers.Count - 1;
    }
}
