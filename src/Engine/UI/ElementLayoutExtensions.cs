using System.Numerics;

namespace Pawnhollow.Engine;

/// <summary>Fluent methods that set the position, size and content of an element where it is created.</summary>
public static class ElementLayoutExtensions
{
    /// <summary>
    /// Anchors the element to a point of its parent. <paramref name="x"/> and <paramref name="y"/> are the distance inwards from that
    /// corner or edge; from the centre they go to the right and upwards.
    /// </summary>
    public static T At<T>(this T element, Vector2 anchor, float x = 0, float y = 0) where T : Element
    {
        element.AnchorAt(anchor);
        element.AnchoredPosition = new Vector2(anchor.X > 0.5f ? -x : x, anchor.Y > 0.5f ? -y : y);
        return element;
    }

    /// <summary>Stretches the element over its parent, with margins.</summary>
    public static T Fill<T>(this T element, float left = 0, float top = 0, float right = 0, float bottom = 0) where T : Element
    {
        element.AnchorMin = Anchor.BottomLeft;
        element.AnchorMax = Anchor.TopRight;
        element.OffsetMin = new Vector2(left, bottom);
        element.OffsetMax = new Vector2(-right, -top);
        return element;
    }

    /// <summary>Stretches the element over the whole window, including its edges beyond the safe area.</summary>
    public static T FillWindow<T>(this T element) where T : Element
    {
        // Larger than any notch.
        const float Margin = 400;
        return element.Fill(-Margin, -Margin, -Margin, -Margin);
    }

    /// <summary>Stretches the element to the width of its parent. Its vertical layout stays as it is.</summary>
    public static T FillWidth<T>(this T element, float left = 0, float right = 0) where T : Element
    {
        element.AnchorMin = element.AnchorMin with { X = 0 };
        element.AnchorMax = element.AnchorMax with { X = 1 };
        element.OffsetMin = element.OffsetMin with { X = left };
        element.OffsetMax = element.OffsetMax with { X = -right };
        return element;
    }

    /// <summary>Stretches the element to the height of its parent. Its horizontal layout stays as it is.</summary>
    public static T FillHeight<T>(this T element) where T : Element
    {
        element.AnchorMin = element.AnchorMin with { Y = 0 };
        element.AnchorMax = element.AnchorMax with { Y = 1 };
        element.OffsetMin = element.OffsetMin with { Y = 0 };
        element.OffsetMax = element.OffsetMax with { Y = 0 };
        return element;
    }

    /// <summary>
    /// Sets a layout for each window shape and applies it whenever the shape changes. A shape without its own layout uses the previous one:
    /// portrait falls back to standard, standard to wide.
    /// </summary>
    /// <example><code>
    /// new Button(icon: "play").For(play => play.At(Anchor.Middle, 0, -56), portrait: play => play.At(Anchor.Middle, 0, -15))
    /// </code></example>
    public static T For<T>(this T element, Func<T, Element> wide, Func<T, Element>? standard = null, Func<T, Element>? portrait = null)
        where T : Element
    {
        element.ArrangeFor(shape => (shape switch
        {
            ScreenShape.Portrait => portrait ?? standard ?? wide,
            ScreenShape.Standard => standard ?? wide,
            _ => wide,
        })(element));
        return element;
    }

    /// <summary>Keeps the element at a world object, at an offset in world units, even when the object or the camera moves.</summary>
    public static T Over<T>(this T element, GameObject? gameObject, Vector2 beside = default) where T : Element
    {
        element.PinTo(gameObject, beside);
        return element;
    }

    /// <summary>Sets a fixed size. Ends stretching.</summary>
    public static T Sized<T>(this T element, float width, float height) where T : Element
    {
        element.Unstretch(width: true, height: true);
        element.Size = new Vector2(width, height);
        return element;
    }

    public static T Wide<T>(this T element, float width) where T : Element
    {
        element.Unstretch(width: true, height: false);
        element.Width = width;
        return element;
    }

    public static T High<T>(this T element, float height) where T : Element
    {
        element.Unstretch(width: false, height: true);
        element.Height = height;
        return element;
    }

    public static T Faded<T>(this T element, float opacity) where T : Element
    {
        element.Opacity = opacity;
        return element;
    }

    /// <summary>Scales the element around its pivot.</summary>
    public static T Scaled<T>(this T element, float size) where T : Element
    {
        element.GameObject.Scale = new Vector2(size);
        return element;
    }

    /// <summary>Clips the children to the element's bounds with rounded corners.</summary>
    public static T Rounded<T>(this T element, float corners) where T : Element
    {
        element.Rounding = corners;
        return element;
    }

    /// <summary>Sets the object name, for code and tests.</summary>
    public static T Named<T>(this T element, string name) where T : Element
    {
        element.GameObject.Name = name;
        return element;
    }

    /// <summary>
    /// Adds child elements. For elements created with an object initializer, which can't have a collection initializer too.
    /// </summary>
    public static T Holding<T>(this T element, params IEnumerable<Element> elements) where T : Element
    {
        foreach (var inner in elements) element.Add(inner);
        return element;
    }

    /// <summary>Adds components to the element's object.</summary>
    public static T With<T>(this T element, params IEnumerable<Component> components) where T : Element
    {
        foreach (var component in components) element.GameObject.Add(component);
        return element;
    }

    /// <summary>
    /// Sets the padding of a layout: <paramref name="sides"/> left and right, <paramref name="ends"/> at the top and the bottom.
    /// </summary>
    public static T Padded<T>(this T layout, float sides, float ends) where T : Layout
    {
        layout.Padding = new SkiaSharp.SKRect(sides, ends, sides, ends);
        return layout;
    }

    public static T Aligned<T>(this T layout, Vector2 anchor) where T : Layout
    {
        layout.Align = anchor;
        return layout;
    }
}
