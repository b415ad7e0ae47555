namespace Pawnhollow.Family;

/// <summary>
/// Endless carousel of the publisher's games. Moves by drag, flick, arrow keys or a tap on a place at the side, and always snaps to a
/// place. Only the elements near the middle exist.
/// </summary>
/// <typeparam name="T">The element shown at each place.</typeparam>
public abstract class AppReel<T> : Group where T : Element
{
    /// <summary>Minimum distance of a flick to the next place, in canvas units.</summary>
    private const float MinSwipeDistance = 1;

    /// <summary>Maximum duration of a flick, in seconds. A longer drag moves to the nearest place.</summary>
    private const double SwipeDuration = 0.3;

    private const float SplashVolume = 0.35f;

    private readonly float transitionDuration;
    private readonly KeyHandler left;
    private readonly KeyHandler right;
    private readonly Dictionary<int, T> places = [];
    private readonly Dictionary<string, bool> appsState = [];
    private IReadOnlyList<LaunchpadAppItem> apps = [];
    private (int First, int Last) shown;
    private Touch? finger;
    private (float Position, float X, double Time) dragStart;
    private (int Way, float Time)? transition;

    [Inject] private readonly AppSwitch appSwitch = null!;
    [Inject] private readonly Screens screens = null!;

    /// <param name="name">Object name, for code and tests.</param>
    /// <param name="transitionDuration">Duration of a transition to the next place, in seconds.</param>
    protected AppReel(string name, float transitionDuration) : base(name)
    {
        this.transitionDuration = transitionDuration;
        left = new KeyHandler(Key.Left, Left);
        right = new KeyHandler(Key.Right, Right);
        var touches = new TouchArea();
        touches.DragBegan += OnDragStart;
        touches.Dragged += OnDrag;
        touches.DragEnded += OnDragEnd;
        this.With(touches, left, right);
    }

    /// <summary>Scroll position, in places. A whole number at rest; can be negative.</summary>
    public float Position { get; private set; }

    /// <summary>Index of the place in the middle. While the reel moves, the place from which the movement is counted.</summary>
    public int CurrentIndex { get; private set; }

    /// <summary>Whether the reel stands still on a place, without a drag or a transition.</summary>
    public bool IsAtRest => finger is null && transition is null && Position == CurrentIndex;

    protected IReadOnlyDictionary<int, T> Places => places;

    /// <summary>Drag distance from one place to the next, in canvas units.</summary>
    protected abstract float PlaceWidth { get; }

    /// <param name="items">At least one. The first one starts in the middle.</param>
    public void Initialize(IReadOnlyList<LaunchpadAppItem> items) => apps = items;

    /// <summary>Returns whether a game is installed. Cached; updated when the window gets the focus.</summary>
    public bool GetAppState(LaunchpadAppItem app)
    {
        if (!appsState.TryGetValue(app.CurrentPlatformUri, out var isHere)) appsState[app.CurrentPlatformUri] = isHere = appSwitch.IsInstalled(app);
        return isHere;
    }

    protected bool CanOpen(LaunchpadAppItem app) => appSwitch.CanOpen(app);

    /// <summary>Moves to the previous place.</summary>
    public void Left() => Go(-1);

    /// <summary>Moves to the next place.</summary>
    public void Right() => Go(1);

    /// <summary>Returns the game at a place. The list repeats: the first game follows the last one.</summary>
    protected LaunchpadAppItem AppAt(int index) => apps[(index % apps.Count + apps.Count) % apps.Count];

    /// <summary>Creates the element of a place.</summary>
    protected abstract T Spawn(int index);

    /// <summary>Positions an element. <paramref name="away"/> is its distance from the middle: 1 is the next place to the right.</summary>
    protected abstract void Show(T place, float away);

    /// <summary>Destroys all elements, and creates them again if the reel is active.</summary>
    protected void Renew()
    {
        foreach (var old in places.Values) old.GameObject.Destroy();
        places.Clear();
        if (GameObject.IsActiveInTree) ShowPlaces();
    }

    /// <summary>Handles a tap on a place. Returns true if it rests in the middle; a tap at the side moves the reel towards it.</summary>
    protected bool Touch(int index)
    {
        if (IsAtRest && index == CurrentIndex) return true;
        if (index != CurrentIndex) Go(Math.Sign(index - Position));
        return false;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Game.Focused += RefreshOnFocus;
        // Create the elements now, so that the first frame shows them.
        ShowPlaces();
    }

    protected override void OnDisabled()
    {
        Game.Focused -= RefreshOnFocus;
        (finger, transition) = (null, null);
        base.OnDisabled();
    }

    protected override void Update()
    {
        // An open sheet needs the arrow keys itself.
        left.Enabled = right.Enabled = screens.Open.Count == 0;
        if (transition is { } going) AdvanceTransition(going.Way, going.Time + GameObject.DeltaTime / transitionDuration);
        else if (finger is null && Position != CurrentIndex) Settle();
        ShowPlaces();
    }

    /// <summary>Called when a game was installed or removed.</summary>
    protected virtual void AppsStateChanged()
    {
    }

    /// <summary>Looks for installed or removed games when the window gets the focus: a parent may come back from the store.</summary>
    private void RefreshOnFocus(bool isFocused)
    {
        if (!isFocused) return;
        var isNew = false;
        foreach (var app in apps)
        {
            var (before, now) = (GetAppState(app), appSwitch.IsInstalled(app));
            appsState[app.CurrentPlatformUri] = now;
            isNew |= before != now;
        }
        if (isNew) AppsStateChanged();
    }

    private void Go(int way)
    {
        if (transition is null && finger is null) StartTransition(way, 0);
    }

    /// <summary>Starts a transition and plays a splash, because an island begins to move.</summary>
    private void StartTransition(int way, float time)
    {
        transition = (way, time);
        Game.Sounds.Play($"water-{Game.Random.Int(1, 4)}", SplashVolume);
    }

    /// <summary>Advances the transition to a time from 0 to 1, with a quadratic ease-out.</summary>
    private void AdvanceTransition(int way, float time)
    {
        if (time < 1)
        {
            Position = CurrentIndex + way * time * (2 - time);
            transition = (way, time);
            return;
        }
        Position = CurrentIndex += way;
        transition = null;
    }

    /// <summary>Starts the transition from between two places to the nearer one, or to the one that a flick aims at.</summary>
    private void Settle(bool isFlick = false)
    {
        var way = Position > CurrentIndex ? 1 : -1;
        var distance = Math.Min(MathF.Abs(Position - CurrentIndex), 1);
        if (!isFlick && distance < 0.5f)
        {
            // Go back: continue as a transition that began at the neighbouring place.
            CurrentIndex += way;
            transition = (-way, TimeAt(1 - distance));
        }
        else StartTransition(way, TimeAt(distance));

        // Inverse of the ease-out: the time at which a transition has covered this distance.
        static float TimeAt(float distance) => 1 - MathF.Sqrt(1 - distance);
    }

    private void OnDragStart(Touch touch)
    {
        if (finger is not null) return;
        (finger, transition) = (touch, null);
        dragStart = (Position, touch.Position.X, Game.Clock.RealTime);
    }

    private void OnDrag(Touch touch)
    {
        if (touch != finger) return;
        Position = dragStart.Position - Travel(touch) / PlaceWidth;
        // The current index follows the drag in steps of a whole place.
        CurrentIndex += (int)(Position - CurrentIndex);
    }

    private void OnDragEnd(Touch touch)
    {
        if (touch != finger) return;
        finger = null;
        if (Position != CurrentIndex)
            Settle(MathF.Abs(Travel(touch)) > MinSwipeDistance && Game.Clock.RealTime - dragStart.Time < SwipeDuration);
    }

    /// <summary>Horizontal drag distance in canvas units, positive to the right.</summary>
    private float Travel(Touch touch) => (touch.Position.X - dragStart.X) / Canvas!.PixelsPerUnit;

    /// <summary>Creates and positions the place in the middle and its neighbours, one more while moving. Destroys all others.</summary>
    private void ShowPlaces()
    {
        var (first, last) = ((int)MathF.Floor(Position) - 1, (int)MathF.Ceiling(Position) + 1);
        if (places.Count > 0 && (first, last) != shown)
        {
            foreach (var index in places.Keys.Where(index => index < first || index > last).ToArray())
            {
                places[index].GameObject.Destroy();
                places.Remove(index);
            }
        }
        shown = (first, last);
        for (var index = first; index <= last; index++)
        {
            if (!places.TryGetValue(index, out var place)) Add(places[index] = place = Spawn(index));
            Show(place, index - Position);
        }
    }
}
