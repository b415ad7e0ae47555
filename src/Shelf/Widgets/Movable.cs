using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Shelf;

/// <summary>Moves its object smoothly, either with a finger (drag) or to a target set by code.</summary>
public sealed class Movable : Component
{
    /// <summary>Distance at which the target counts as reached.</summary>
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

    // Target in the parent's coordinates, because the parent may move meanwhile.
    private Vector2? localTarget;

    public bool DragEnabled { get; set; } = true;

    /// <summary>Higher values follow the finger more closely.</summary>
    public float DragSpeed { get; init; } = 15;

    /// <summary>Keeps the touched point under the finger; otherwise the object's position moves to the finger.</summary>
    public bool DragPivotRelative { get; init; } = true;

    /// <summary>Keeps the object in place during a drag and the return to its origin.</summary>
    public bool DragStationary { get; init; }

    /// <summary>Returns the object to its origin on release.</summary>
    public bool DragResetToOrigin { get; init; }

    /// <summary>The origin is where the first drag began, not the latest one.</summary>
    public bool DragResetToFirstOrigin { get; init; }

    /// <summary>Higher values reach a target faster.</summary>
    public float TargettingSpeed { get; init; } = 15;

    public bool MoveAxisX { get; init; } = true;

    public bool MoveAxisY { get; init; } = true;

    /// <summary>World area that the target can't leave; Top is the smaller number.</summary>
    public SKRect? MoveBounds { get; init; }

    public bool Moving => isDragging || isTargetting;

    /// <summary>Raised when a drag begins, with the object's position; without <see cref="DragPivotRelative"/>, with the finger's.</summary>
    public event Action<Vector2>? MoveBegin;

    public event Action<Vector2>? Move;

    /// <summary>Raised on release, with the position to which the object moves now.</summary>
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

    /// <summary>Moves the object to a world position.</summary>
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

    /// <summary>Moves the object to a position in its parent, and follows if the parent moves meanwhile.</summary>
    public void SetTargetLocal(Vector2 position, bool targettingEvents = false, float targettingSpeedScale = 1)
    {
        SetTarget(GameObject.Parent?.ToWorld(position) ?? position, targettingEvents, targettingSpeedScale);
        localTarget = position;
    }

    public void ResetToOrigin(bool targettingEvents = false, float targettingSpeedScale = 1)
    {
        SetTarget(originPosition, targettingEvents, targettingSpeedScale);
        isResetting = true;
    }

    /// <summary>Sets the origin, in world coordinates. It moves with the parent.</summary>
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
