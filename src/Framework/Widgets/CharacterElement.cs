namespace Pawnhollow.Framework;

/// <summary>A piece on a screen, with its feet where it is placed. Touched, it hums and shows what it is good at.</summary>
public sealed class CharacterElement : Element
{
    private readonly Animator animator;
    private readonly Puppet puppet;
    private readonly GameObject body;

    /// <param name="kind">The name of its drawing, such as "king"; that of a friend who is no piece with its folder, such as
    /// "people/rabbit".</param>
    /// <param name="size">How large it is beside its drawing.</param>
    /// <param name="colours">Those of another side, such as "night".</param>
    /// <param name="habit">The clip of what it does when it is touched.</param>
    public CharacterElement(string kind, float size, string? colours = null, string habit = "special") : base(kind[(kind.LastIndexOf('/') + 1)..])
    {
        Pivot = Anchor.Bottom;
        GameObject.IgnoresPause = true;
        this.Sized(130 * size, 190 * size);
        animator = new Animator(
            new("Idle", "idle"), new("Appear", "appear") { Then = "Idle" }, new("Special", habit) { Then = "Idle" },
            new("Happy", "happy") { While = "Happy" })
        {
            CycleOffset = kind.Length * 0.3f % 1,
        };
        puppet = new Puppet(kind.Contains('/') ? kind : $"pieces/{kind}") { Colours = colours };
        puppet.Show("bandage", false);
        Add(body = new GameObject("Body", puppet, animator, new Blinking())
        {
            Scale = Puppet.ScaleOnScreen(size),
        });
        body.Active = false;
        var touch = new TouchArea();
        touch.Clicked += _ => Greet();
        GameObject.Add(touch);
    }

    /// <summary>Whether one sees it. Without this it is hidden until <see cref="Appear"/> or <see cref="BeHere"/> is called.</summary>
    public bool IsHere { get => body.Active; init => body.Active = value; }

    /// <summary>Its face as long as it does nothing special.</summary>
    public string Mood { get => puppet.Mood; set => puppet.Mood = value; }

    /// <summary>Puts its feet at a place of its own in each shape of window, from the middle of the lower edge.</summary>
    public CharacterElement StandAt((float X, float Y) wide, (float X, float Y) square, (float X, float Y) upright) =>
        this.For(one => one.At(Anchor.Bottom, wide.X, wide.Y), one => one.At(Anchor.Bottom, square.X, square.Y),
            one => one.At(Anchor.Bottom, upright.X, upright.Y));

    /// <summary>Comes with a movement of its own. Until then nothing is seen of it.</summary>
    public void Appear()
    {
        body.Active = true;
        _ = animator.Play("Appear");
    }

    /// <summary>Is there as if it had always been.</summary>
    public void BeHere()
    {
        body.Active = true;
        PlayIdle();
    }

    /// <summary>Becomes another friend, or wears something else.</summary>
    public void Become(string drawing, string? colours, string? outfit)
    {
        (puppet.Drawing, puppet.Colours, puppet.Outfit) = (drawing, colours, outfit);
        GameObject.Name = drawing[(drawing.LastIndexOf('/') + 1)..];
    }

    /// <summary>Turns to a side, whichever way it was drawn.</summary>
    public void Look(bool left) => puppet.LooksLeft = left;

    /// <summary>Is happy from now on, or no longer.</summary>
    public void Cheer(bool isHappy = true) => animator.Set("Happy", isHappy);

    /// <summary>Plays a clip, and then it is itself again. One that is a loop goes on until the next one.</summary>
    public Task Play(string clip) => body.Active ? animator.Play(clip) : Task.CompletedTask;

    /// <summary>Stands there, breathes and blinks.</summary>
    public void PlayIdle() => _ = Play("Idle");

    private void Greet()
    {
        if (!body.Active || animator.State == "Special") return;
        Game.Sounds.Play("hum-" + GameObject.Name);
        _ = animator.Play("Special");
    }
}
