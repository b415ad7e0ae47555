using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// The interface over the world. Its short side is at least 720 units long; its own rectangle leaves out what a notch or
/// a round corner of the screen would cover. It follows the main camera, so that everything in it has a place in the world.
/// </summary>
public sealed class Canvas : Element, IOverlay
{
    public Canvas(string name = "Canvas", int order = 0) : base(name) => Order = order;

    /// <summary>Larger ones lie in front.</summary>
    public int Order
    {
        get;
        set
        {
            field = value;
            if (GameObject.IsInScene) Game.Input.HitTester.ForgetCanvases();
        }
    }

    /// <summary>How many units the short side of the window has, where it does not need more.</summary>
    public float ShortSide
    {
        get;
        set
        {
            field = value;
            if (GameObject.IsInScene) TakeSize();
        }
    } = Units.ReferenceSize.Y;

    /// <inheritdoc cref="Display.Shape"/>
    public ScreenShape Shape => Game.Display.Shape;

    /// <summary>How much higher it is than the windows for which screens are laid out, as in half a screen: room to share above and below.</summary>
    public float SpareHeight => Math.Max(0, Height - (Shape == ScreenShape.Portrait ? Units.ReferenceSize.X : Units.ReferenceSize.Y));

    /// <summary>Pixels to one unit.</summary>
    public float PixelsPerUnit => Game.Display.CanvasScale * Units.ReferenceSize.Y / ShortSide;

    /// <summary>The middle of its rectangle, in pixels of the window.</summary>
    private Vector2 Centre
    {
        get
        {
            var safe = Game.Display.SafeArea;
            return new Vector2(safe.Left + safe.Right, safe.Top + safe.Bottom) / 2;
        }
    }

    /// <summary>Hangs a thing of the world under the camera without moving it on the screen, so that it can fly to an element.</summary>
    public void Take(GameObject gameObject)
    {
        FollowCamera();
        gameObject.MoveTo(GameObject);
    }

    void IOverlay.Draw(SKCanvas canvas)
    {
        Layout();
        canvas.Scale(Units.ReferenceSize.Y / ShortSide);
        var centre = Centre / PixelsPerUnit;
        canvas.Translate(centre.X, centre.Y);
        ElementRenderer.DrawInside(canvas, this);
    }

    /// <summary>A point of an element, measured from its pivot and upwards, in pixels of the window.</summary>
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

    /// <summary>The foremost element in it that takes touches at a point of the window or keeps them from what is behind.</summary>
    internal Element? Hit(Vector2 screenPoint)
    {
        var point = (screenPoint - Centre) / PixelsPerUnit;
        point.Y = -point.Y;
        // What can be touched beyond its edge gives way to what really lies there.
        return ElementHitTest.Find(this, point, false) is { Receiver: not null } found ? found : ElementHitTest.Find(this, point, true);
    }

    /// <summary>Puts its object where the main camera shows it, so that places in the world are those on the screen.</summary>
    internal void FollowCamera()
    {
        var camera = Game.Display.Camera;
        GameObject.Scale = new Vector2(PixelsPerUnit / (camera?.PixelsPerUnit ?? Units.PixelsPerUnit * Game.Display.CanvasScale));
        GameObject.WorldPosition = camera?.ToWorld(Centre) ?? default;
    }

    internal void Layout() => LayOut(GameObject);

    protected override void OnCreated() => TakeSize();

    protected override void OnEnabled()
    {
        Game.Display.Resized += TakeSize;
        Game.Input.HitTester.ForgetCanvases();
        TakeSize();
    }

    protected override void OnDisabled()
    {
        Game.Display.Resized -= TakeSize;
        Game.Input.HitTester.ForgetCanvases();
    }

    protected override void LateUpdate()
    {
        FollowCamera();
        Layout();
    }

    /// <summary>From the space of an element to that of the canvas.</summary>
    private Matrix3x2 PlaceOf(Element element)
    {
        Layout();
        var place = Matrix3x2.Identity;
        for (var gameObject = element.GameObject; gameObject != GameObject; gameObject = gameObject.Parent!) place *= gameObject.LocalMatrix;
        return place;
    }

    private void TakeSize()
    {
        var safe = Game.Display.SafeArea;
        Size = new Vector2(safe.Width, safe.Height) / PixelsPerUnit;
    }
}
