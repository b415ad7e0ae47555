using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// Root of the user interface, drawn over the world. Its short side has at least 720 units, and its bounds exclude notches and round
/// corners of the screen. Follows the main camera, so that every element also has a world position.
/// </summary>
public sealed class Canvas : Element, IOverlay
{
    public Canvas(string name = "Canvas", int order = 0) : base(name) => Order = order;

    /// <summary>Drawing order; canvases with a higher value are in front.</summary>
    public int Order
    {
        get;
        set
        {
            field = value;
            if (GameObject.IsInScene) Game.Input.HitTester.ForgetCanvases();
        }
    }

    /// <inheritdoc cref="Display.Shape"/>
    public ScreenShape Shape => Game.Display.Shape;

    /// <summary>Height beyond that of the reference window, such as in split screen. Layouts can distribute it.</summary>
    public float SpareHeight => Math.Max(0, Height - (Shape == ScreenShape.Portrait ? Units.ReferenceSize.X : Units.ReferenceSize.Y));

    public float PixelsPerUnit => Game.Display.CanvasScale;

    /// <summary>Centre of the canvas, in window pixels.</summary>
    private Vector2 Centre
    {
        get
        {
            var safe = Game.Display.SafeArea;
            return new Vector2(safe.Left + safe.Right, safe.Top + safe.Bottom) / 2;
        }
    }

    /// <summary>Moves a world object to the canvas without changing its position on the screen, so that it can fly to an element.</summary>
    public void Take(GameObject gameObject)
    {
        FollowCamera();
        gameObject.MoveTo(GameObject);
    }

    void IOverlay.Draw(SKCanvas canvas)
    {
        Layout();
        var centre = Centre / PixelsPerUnit;
        canvas.Translate(centre.X, centre.Y);
        ElementRenderer.DrawInside(canvas, this);
    }

    /// <summary>Converts a point relative to the element's pivot, y upwards, to window pixels.</summary>
    internal Vector2 ToScreen(Element element, Vector2 point)
    {
        var inside = Vector2.Transform(point, PlaceOf(element));
        return Centre + new Vector2(inside.X, -inside.Y) * PixelsPerUnit;
    }

    internal Vector2 FromScreen(Element element, Vector2 point)
    {
        var inside = (point - Centre) / PixelsPerUnit;
        return Matrix3x2.Invert(PlaceOf(element), out var back) ? Vector2.Transform(new Vector2(inside.X, -inside.Y), back) : default;
    }

    /// <summary>Returns the foremost element that receives or blocks touches at a window position.</summary>
    internal Element? Hit(Vector2 screenPoint)
    {
        var point = (screenPoint - Centre) / PixelsPerUnit;
        point.Y = -point.Y;
        // Search without touch margins first: an element that is really there has priority over the margin of another one.
        return ElementHitTest.Find(this, point, false) is { Receiver: not null } found ? found : ElementHitTest.Find(this, point, true);
    }

    /// <summary>Moves the canvas to where the main camera shows it, so that world positions match the screen.</summary>
    internal void FollowCamera()
    {
        var camera = Game.Display.Camera;
        GameObject.Scale = new Vector2(PixelsPerUnit / (camera?.PixelsPerUnit ?? Units.PixelsPerUnit * Game.Display.CanvasScale));
        GameObject.WorldPosition = camera?.ToWorld(Centre) ?? default;
    }

    internal void Layout() => LayOut(GameObject);

    protected override void OnCreated() => UpdateSize();

    protected override void OnEnabled()
    {
        Game.Display.Resized += UpdateSize;
        Game.Input.HitTester.ForgetCanvases();
        UpdateSize();
    }

    protected override void OnDisabled()
    {
        Game.Display.Resized -= UpdateSize;
        Game.Input.HitTester.ForgetCanvases();
    }

    protected override void LateUpdate() => Layout();

    /// <summary>Returns the transform from an element to the canvas.</summary>
    private Matrix3x2 PlaceOf(Element element)
    {
        Layout();
        var place = Matrix3x2.Identity;
        for (var gameObject = element.GameObject; gameObject != GameObject; gameObject = gameObject.Parent!) place *= gameObject.LocalMatrix;
        return place;
    }

    private void UpdateSize()
    {
        var safe = Game.Display.SafeArea;
        Size = new Vector2(safe.Width, safe.Height) / PixelsPerUnit;
    }
}
