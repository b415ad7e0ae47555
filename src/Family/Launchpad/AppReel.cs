namespace Pawnhollow.Family;

/// <summary>
/// The games of the family side by side on a reel without an end. A finger, a flick, the arrow keys or a touch on a place at the side moves
/// it, and whatever a finger does, it comes to rest on one of them. Only those in reach exist.
/// </summary>
/// <typeparam name="T">What stands at a place.</typeparam>
public abstract class AppReel<T> : Group where T : Element
{
    /// <summary>Who moves it farther, in canvas units, and quicker, in seconds, wants the next place.</summary>
    private const float MinSwipeDistance = 1;
    private const double SwipeDuration = 0.3;

    private const float Splash = 0.35f;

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

    /// <param name="name">By which code and tests find it.</param>
    /// <param name="transitionDuration">How long the way to the next place takes, in seconds.</param>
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

    /// <summary>Where it is, in places. At rest it is a whole number, which can lie below 0.</summary>
    public float Position { get; private set; }

    /// <summary>The place in the middle, or the one that was there last.</summary>
    public int CurrentIndex { get; private set; }

    /// <summary>Whether neither a finger nor anything else moves it.</summary>
    public bool IsAtRest => finger is null && transition is null && Position == CurrentIndex;

    protected IReadOnlyDictionary<int, T> Places => places;

    /// <summary>How far a finger goes from one place to the next, in canvas units.</summary>
    protected abstract float PlaceWidth { get; }

    /// <param name="items">At least one. The first of them is in the middle.</param>
    public void Initialize(IReadOnlyList<LaunchpadAppItem> items) => apps = items;

    /// <summary>Whether a game is on this computer.</summary>
    public bool GetAppState(LaunchpadAppItem app)
    {
        if (!appsState.TryGetValue(app.CurrentPlatformUri, out var isHere)) appsState[app.CurrentPlatformUri] = isHere = appSwitch.IsHere(app);
        return isHere;
    }

    protected bool CanOpen(LaunchpadAppItem app) => appSwitch.CanOpen(app);

    /// <summary>Brings the place before this one.</summary>
    public void Left() => Go(-1);

    /// <summary>Brings the next place.</summary>
    public void Right() => Go(1);

    /// <summary>The game at a place: after the last one comes the first again.</summary>
    protected LaunchpadAppItem AppAt(int index) => apps[(index % apps.Count + apps.Count) % apps.Count];

    /// <summary>Makes what stands at a place.</summary>
    protected abstract T Spawn(int index);

    /// <summary>Puts it so far away from the middle, in places.</summary>
    protected abstract void Show(T place, float away);

    /// <summary>Takes all away, and makes them anew where they are.</summary>
    protected void Renew()
    {
        foreach (var old in places.Values) old.GameObject.Destroy();
        places.Clear();
        if (GameObject.IsActiveInTree) ShowPlaces();
    }

    /// <summary>Called when a place was touched. True when it lies in the middle; else it comes there.</summary>
    protected bool Touch(int index)
    {
        if (IsAtRest && index == CurrentIndex) return true;
        if (index != CurrentIndex) Go(Math.Sign(index - Position));
        return false;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Game.Focused += Look;
        // They are there in the very first picture.
        ShowPlaces();
    }

    protected override void OnDisabled()
    {
        Game.Focused -= Look;
        (finger, transition) = (null, null);
        base.OnDisabled();
    }

    protected override void Update()
    {
        // What lies over it needs the arrows itself.
        left.Enabled = right.Enabled = screens.Open.Count == 0;
        if (transition is { } going) Swim(going.Way, going.Time + GameObject.DeltaTime / transitionDuration);
        else if (finger is null && Position != CurrentIndex) Settle();
        ShowPlaces();
    }

    /// <summary>Another game has come to this computer, or gone.</summary>
    protected virtual void AppsStateChanged()
    {
    }

    /// <summary>Called when the parent comes back, perhaps from the store.</summary>
    private void Look(bool isFocused)
    {
        if (!isFocused) return;
        var isNew = false;
        foreach (var app in apps)
        {
            var (before, now) = (GetAppState(app), appSwitch.IsHere(app));
            appsState[app.CurrentPlatformUri] = now;
            isNew |= before != now;
        }
        if (isNew) AppsStateChanged();
    }

    private void Go(int way)
    {
        if (transition is null && finger is null) SetOff(way, 0);
    }

    /// <summary>The water splashes when an island begins to swim away.</summary>
    private void SetOff(int way, float time)
    {
        transition = (way, time);
        Game.Sounds.Play($"water-{Game.Random.Int(1, 4)}", Splash);
    }

    /// <summary>Moves on to the next place, slower and slower.</summary>
    private void Swim(int way, float time)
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

    /// <summary>Goes from between two places to the nearer one, or to the one that a flick wants.</summary>
    private void Settle(bool isFlick = false)
    {
        var way = Position > CurrentIndex ? 1 : -1;
        var gone = Math.Min(MathF.Abs(Position - CurrentIndex), 1);
        if (!isFlick && gone < 0.5f)
        {
            // The place that it has left comes back from the side.
            CurrentIndex += way;
            transition = (-way, TimeAt(1 - gone));
        }
        else SetOff(way, TimeAt(gone));

        // The share of its time after which a movement from the very beginning would have come so far.
        static float TimeAt(float gone) => 1 - MathF.Sqrt(1 - gone);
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
        // Whatever it passes is the place from which it goes on.
        CurrentIndex += (int)(Position - CurrentIndex);
    }

    private void OnDragEnd(Touch touch)
    {
        if (touch != finger) return;
        finger = null;
        if (Position != CurrentIndex)
            Settle(MathF.Abs(Travel(touch)) > MinSwipeDistance && Game.Clock.RealTime - dragStart.Time < SwipeDuration);
    }

    /// <summary>In canvas units, to the right.</summary>
    private float Travel(Touch touch) => (touch.Position.X - dragStart.X) / Canvas!.PixelsPerUnit;

    /// <summary>The one in the middle, its neighbours, and on the way one more.</summary>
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
