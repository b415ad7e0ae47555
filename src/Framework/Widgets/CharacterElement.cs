namespace Pawnhollow.Framework;

/// <summary>A game character on a screen, positioned by its feet. On a tap it hums and plays its special clip.</summary>
public sealed class CharacterElement : Element
{
    private readonly Animator animator;
    private readonly Puppet puppet;
    private readonly GameObject body;

    /// <param name="kind">Name of the drawing, such as "king". A character that is not a chess piece needs its folder too, such as
    /// "people/rabbit".</param>
    /// <param name="size">Scale relative to the drawing.</param>
    /// <param name="colours">Colour set of another side, such as "night".</param>
    /// <param name="habit">Clip to play on a tap.</param>
    public CharacterElement(string kind, float size, string? colours = null, string habit = "special") : base(kind[(kind.LastIndexOf('/') + 1)..])
    {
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
        touch.Clicked += _ => PlayGreeting();
        GameObject.Add(touch);
    }

    /// <summary>
    /// Whether the character is visible. By default it is hidden until <see cref="Appear"/> or <see cref="ShowAtOnce"/> is called.
    /// </summary>
    public bool IsShown { get => body.Active; init => body.Active = value; }

    /// <summary>Facial expression while no special clip plays.</summary>
    public string Mood { get => puppet.Mood; set => puppet.Mood = value; }

    /// <summary>Sets the position of the feet for each window shape, relative to the middle of the lower edge.</summary>
    public CharacterElement StandAt((float X, float Y) wide, (float X, float Y) square, (float X, float Y) portrait) =>
        this.For(one => one.At(Anchor.Bottom, wide.X, wide.Y), one => one.At(Anchor.Bottom, square.X, square.Y),
            one => one.At(Anchor.Bottom, portrait.X, portrait.Y));

    /// <summary>Shows the character with its entrance clip.</summary>
    public void Appear()
    {
        body.Active = true;
        _ = animator.Play("Appear");
    }

    /// <summary>Shows the character at once, without its entrance clip.</summary>
    public void ShowAtOnce()
    {
        body.Active = true;
        PlayIdle();
    }

    public void SetAppearance(string drawing, string? colours, string? outfit)
    {
        (puppet.Drawing, puppet.Colours, puppet.Outfit) = (drawing, colours, outfit);
        GameObject.Name = drawing[(drawing.LastIndexOf('/') + 1)..];
    }

    /// <summary>Turns the character to the left or to the right, whichever way it was drawn.</summary>
    public void Face(bool left) => puppet.LooksLeft = left;

    /// <summary>Starts or ends the happy clip.</summary>
    public void Cheer(bool isHappy = true) => animator.Set("Happy", isHappy);

    /// <summary>Plays a clip and then returns to the idle clip. A looping clip goes on until the next call.</summary>
    public Task Play(string clip) => body.Active ? animator.Play(clip) : Task.CompletedTask;

    public void PlayIdle() => _ = Play("Idle");

    protected override void OnCreated()
    {
        base.OnCreated();
        // The layout has set the pivot to its anchor. The touch area belongs above the feet, wherever the character stands.
        Pivot = Anchor.Bottom;
    }

    private void PlayGreeting()
    {
        if (!body.Active || animator.State == "Special") return;
        Game.Sounds.Play("hum-" + GameObject.Name);
        _ = animator.Play("Special");
    }
}
