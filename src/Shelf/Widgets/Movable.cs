using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Shelf;

/// <summary>Lets a finger drag its object, and lets code send it somewhere. Both ways it glides there.</summary>
public sealed class Movable : Component
{
    /// <summary>So near to its target it has arrived.</summary>
    private const float Near = 0.01f;

    [Self] private readonly TouchArea touches = null!;
    [Self(Optional = true)] private readonly Element? element = null;

    private bool isDragging;
    private bool isTargetting;
    private bool isResetting;
    private bool isFirstMove = true;
    private bool targettingEvents = true;
    private float targettingSpeedScale = 1;
    private Vector2 parentOriginPosition;
    private Vector2 originPosition;
    private Vector2 targetPosition;
    private Vector2 virtualPosition;
    private Vector2 toTransform;

    // A target in the space of the parent, which may move meanwhile.
    private Vector2? localTarget;

    public bool DragEnabled { get; set; } = true;

    /// <summary>How closely it follows the finger.</summary>
    public float DragSpeed { get; init; } = 15;

    /// <summary>Whether it stays under the finger where it was touched, and does not jump to it with its middle.</summary>
    public bool DragPivotRelative { get; init; } = true;

    /// <summary>Whether it stays where it is and only tells where it would go.</summary>
    public bool DragStationary { get; init; }

    /// <summary>Whether it glides home when it is let go.</summary>
    public bool DragResetToOrigin { get; init; }

    /// <summary>Whether home is where it was dragged away from first, and not last.</summary>
    public bool DragResetToFirstOrigin { get; init; }

    /// <summary>How fast it glides to a target.</summary>
    public float TargettingSpeed { get; init; } = 15;

    public bool MoveAxisX { get; init; } = true;

    public bool MoveAxisY { get; init; } = true;

    /// <summary>The part of the world that it does not leave; top is the smaller number.</summary>
    public SKRect? MoveBounds { get; init; }

    public bool Moving => isDragging || isTargetting;

    /// <summary>A drag has begun at this place.</summary>
    public event Action<Vector2>? MoveBegin;

    public event Action<Vector2>? Move;

    /// <summary>It was let go, and goes there.</summary>
    public event Action<Vector2>? DragEnd;

    public event Action<Vector2>? MoveEnd;

    private Vector2 Place
    {
        get => element?.WorldPosition ?? GameObject.WorldPosition;
        set
        {
            if (element is not null) element.WorldPosition = value;
            else GameObject.WorldPosition = value;
        }
    }

    private Vector2 ParentPosition => GameObject.Parent?.WorldPosition ?? Vector2.Zero;

    /// <summary>Sends it to a place in the world.</summary>
    public void SetTarget(Vector2 position, bool targettingEvents = false, float targettingSpeedScale = 1)
    {
        targetPosition = position;
        virtualPosition = Place;
        isDragging = isResetting = false;
        localTarget = null;
        isTargetting = true;
        this.targettingEvents = targettingEvents;
        this.targettingSpeedScale = targettingSpeedScale;
    }

    /// <summary>Sends it to a place in its parent, wherever that goes meanwhile.</summary>
    public void SetTargetLocal(Vector2 position, bool targettingEvents = false, float targettingSpeedScale = 1)
    {
        SetTarget(GameObject.Parent?.ToWorld(position) ?? position, targettingEvents, targettingSpeedScale);
        localTarget = position;
    }

    /// <summary>Sends it home.</summary>
    public void ResetToOrigin(bool targettingEvents = false, float targettingSpeedScale = 1)
    {
        SetTarget(originPosition, targettingEvents, targettingSpeedScale);
        isResetting = true;
    }

    /// <summary>Where home is in the world. It travels with the parent.</summary>
    public void SetOrigin(Vector2 position, bool first = true)
    {
        originPosition = position;
        parentOriginPosition = ParentPosition;
        if (first) isFirstMove = false;
    }

    public Vector2 GetOrigin() => originPosition;

    protected override void OnCreated()
    {
        touches.DragBegan += BeginDrag;
        touches.Dragged += Drag;
        touches.DragEnded += EndDrag;
    }

    protected override void Update()
    {
        if (isResetting && !isDragging) targetPosition = ParentPosition - parentOriginPosition + originPosition;
        else if (localTarget is { } local && !isDragging) targetPosition = GameObject.Parent?.ToWorld(local) ?? local;
        if (!Moving) return;
        Confine();
        var speed = isDragging ? DragSpeed : TargettingSpeed * targettingSpeedScale;
        var delta = element is null ? Game.Clock.Delta : Game.Clock.RealDelta;
        var part = Math.Clamp(speed * delta, 0, 1);
        part = part * part * (3 - 2 * part);
        virtualPosition += (targetPosition - virtualPosition) * part;
        var stays = DragStationary && (isDragging || isResetting);
        if (!stays) Place = virtualPosition;
        if (!isTargetting || targettingEvents) Move.Raise(Place);
        if (isTargetting && Vector2.Distance(virtualPosition, targetPosition) <= Near) Arrive(stays);
    }

    private void Arrive(bool stays)
    {
        isDragging = isTargetting = isResetting = false;
        localTarget = null;
        targettingSpeedScale = 1;
        if (!stays) Place = targetPosition;
        if (targettingEvents) MoveEnd.Raise(targetPosition);
    }

    private void Confine()
    {
        if (MoveBounds is { } bounds)
            targetPosition = Vector2.Clamp(targetPosition, new Vector2(bounds.Left, bounds.Top), new Vector2(bounds.Right, bounds.Bottom));
        if (!MoveAxisX) targetPosition.X = virtualPosition.X;
        if (!MoveAxisY) targetPosition.Y = virtualPosition.Y;
    }

    private void BeginDrag(Touch touch)
    {
        if (!DragEnabled) return;
        var (finger, place) = (touch.WorldPosition, Place);
        toTransform = DragPivotRelative ? place - finger : Vector2.Zero;
        if (!(DragResetToOrigin && isTargetting) && (!DragResetToFirstOrigin || isFirstMove)) SetOrigin(place);
        targetPosition = virtualPosition = place;
        isDragging = true;
        isTargetting = isResetting = isFirstMove = targettingEvents = false;
        localTarget = null;
        MoveBegin.Raise(finger + toTransform);
    }

    private void Drag(Touch touch)
    {
        if (DragEnabled && isDragging) targetPosition = touch.WorldPosition + toTransform;
    }

    private void EndDrag(Touch touch)
    {
        if (!isDragging) return;
        isDragging = false;
        if (!DragEnabled) return;
        if (DragResetToOrigin) ResetToOrigin();
        else targetPosition = Place;
        var target = targetPosition;
        DragEnd.Raise(target);
        MoveEnd.Raise(target);
    }
}
