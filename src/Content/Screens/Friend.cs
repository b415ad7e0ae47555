using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>A piece on a screen, with its feet where it is placed. Touched, it hums and shows what it is good at.</summary>
public sealed class Friend : Element
{
    /// <summary>A piece on a board is drawn so much smaller than its drawing.</summary>
    private const float SizeOnBoards = 0.45f;

    private readonly Animator animator;

    /// <param name="kind">The name of its drawing, such as "king".</param>
    /// <param name="size">How large it is beside its drawing.</param>
    /// <param name="colours">Those of another side, such as "night".</param>
    public Friend(string kind, float size, string? colours = null) : base(kind)
    {
        Pivot = Anchor.Bottom;
        this.Sized(130 * size, 190 * size);
        animator = new Animator(new("Idle", "idle"), new("Special", "special") { Then = "Idle" }) { CycleOffset = kind.Length * 0.3f % 1, InRealTime = true };
        Add(new Thing("Body", new Puppet($"pieces/{kind}") { Colours = colours }, animator, new Blinking())
        {
            Scale = new Vector2(Units.PixelsPerUnit * size / SizeOnBoards),
        });
        var touch = new TouchArea();
        touch.Clicked += _ => Greet();
        Thing.Add(touch);
    }

    private void Greet()
    {
        if (animator.State == "Special") return;
        Game.Sounds.Play("hum-" + Thing.Name);
        _ = animator.Play("Special");
    }
}
