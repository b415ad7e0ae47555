namespace Pawnhollow.Engine;

/// <summary>
/// Moves the puppet of its object, or the objects below it, by clips. It has named states; triggers, flags and numbers lead from
/// one to the other. It goes on out of view, and what is set while it sleeps holds when it wakes.
/// </summary>
/// <example><code>
/// new Animator(
///     new("Idle", "idle"),
///     new("Walk", "walk") { On = "Move", Then = "Idle" },
///     new("Sad", "sad") { While = "Sad" });
/// </code></example>
public sealed class Animator : Component
{
    /// <summary>States without a clip that follow each other in a circle would never let a frame end.</summary>
    private const int MaxClipsInAFrame = 20;

    private readonly List<AnimatorState> states;
    private readonly Dictionary<string, float> numbers = [];
    private readonly HashSet<string> triggers = [];
    private readonly List<Playback> added = [];
    private readonly Action<ClipEvent> call;
    [Inject(Optional = true)] private IClipSoundPlayer? player = null;
    private PuppetPoser[]? movers;
    private string? drawing;
    private AnimatorState? state;
    private Playback? main;
    private long startFrame;
    private bool mustLook;

    /// <summary>It starts in the first state. Without any, a puppet breathes, and everything else rests.</summary>
    public Animator(params IEnumerable<AnimatorState> states)
    {
        this.states = [.. states];
        if (this.states.Count == 0) this.states.Add(new AnimatorState("Idle", "idle"));
        call = Call;
    }

    /// <summary>How fast everything runs; 0 stands still.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>How loud its clips are, from 0 to 1.</summary>
    public float Volume { get; set; } = 1;

    /// <summary>The part of its cycle, from 0 to 1, at which the first state begins when it is a loop: not all breathe in step.</summary>
    public float CycleOffset { get; set; }

    /// <summary>The name of the state in which it is.</summary>
    public string State => (state ?? states[0]).Name;

    /// <summary>How many seconds the clip of its state takes.</summary>
    public float Length => main is null ? 0 : main.Length / Math.Max(SpeedOf(state!), 0.001f);

    /// <summary>Whether the puppet has become another one, which plays the same clips in its own way.</summary>
    private bool IsChanged => Movers.Length > 0 && drawing != Movers[0].Drawing;

    /// <summary>Whether it only breathes, or sways as a tree does.</summary>
    private bool Breathes => state == states[0] && main!.Clip.Loop is not null;

    private PuppetPoser[] Movers => movers ??= [.. Puppets(GameObject).Select(puppet => new PuppetPoser(puppet))];

    /// <summary>Sets a flag by which states are held.</summary>
    public void Set(string name, bool value) => Set(name, value ? 1 : 0);

    public void Set(string name, float value)
    {
        if (numbers.TryGetValue(name, out var before) && before == value) return;
        numbers[name] = value;
        mustLook = true;
    }

    public bool Flag(string name) => Number(name) != 0;

    public float Number(string name) => numbers.GetValueOrDefault(name);

    /// <summary>Leads to the state that waits for it, in this frame, or when the object wakes.</summary>
    public void Trigger(string name) => triggers.Add(name);

    /// <summary>Takes a trigger back that has led nowhere yet.</summary>
    public void Reset(string trigger) => triggers.Remove(trigger);

    /// <summary>
    /// Plays a state, or a clip. After a clip a creature breathes on, if its first state is a loop, and a thing stays as it is: a
    /// door open. Ends with the clip or with the first round of a loop. When something else is played before that, or the object
    /// sleeps, it ends too and gives false.
    /// </summary>
    public Task<bool> Play(string name) => Play(Find(name), 1, null);

    /// <summary>
    /// Like <see cref="Play(string)"/>, for a way over several squares. The clip tells how far the piece is, from 0 to 1, and the
    /// caller puts it there.
    /// </summary>
    public Task<bool> Travel(string name, int squares, Action<float> carry) => Play(Find(name), squares, carry);

    /// <summary>Plays a clip once on top of all else, such as a blink.</summary>
    public Task<bool> PlayAdditive(string clip)
    {
        if (!IsActive) return Task.FromResult(false);
        var playback = new Playback(ClipOf(new AnimatorState(clip, clip)), GameObject, Game.WaitScheduler);
        added.Add(playback);
        return playback.End();
    }

    /// <summary>Shows a state as it is when its clip has ended, at once.</summary>
    public void JumpTo(string name)
    {
        Enter(Find(name)).Skip();
        Show(0);
    }

    /// <summary>Looks up the clips of all its states, so that the log names at once what is missing.</summary>
    public void LookUpClips()
    {
        foreach (var one in states) ClipOf(one);
    }

    protected override void OnDisabled()
    {
        main?.Release();
        foreach (var playback in added) playback.Cancel();
        added.Clear();
    }

    protected override void UpdateAnimation()
    {
        var delta = GameObject.DeltaTime;
        if (state is null || IsChanged && main is { HasEnded: true } or { Clip.Loop: not null }) Begin();
        var left = (double)delta * Speed;
        // A long frame can end one clip and begin the next.
        for (var clips = 0; clips < MaxClipsInAFrame; clips++)
        {
            Look();
            var playing = main!;
            var speed = SpeedOf(state!) * (Breathes ? Game.Clock.Ambient.Speed : 1);
            left = playing.Advance(startFrame == Game.Clock.Frame ? 0 : left * speed, call) / Math.Max(speed, 0.001f);
            if (!IsActive) return;
            if (playing == main && playing.HasEnded && state!.Then is { } next) Follow(next);
            if (playing == main) break;
        }
        for (var i = 0; i < added.Count; i++) added[i].Advance(delta * Speed, call);
        added.RemoveAll(static playback => playback.HasEnded || playback.WasCancelled);
        if (IsActive) Show(delta);
    }

    /// <summary>The puppets on the object, or those below that no other animator moves.</summary>
    private static IEnumerable<Puppet> Puppets(GameObject gameObject) => gameObject.Find<Puppet>() is not null
        ? gameObject.All<Puppet>()
        : gameObject.Children.Where(child => child.Find<Animator>() is null).SelectMany(Puppets);

    private Task<bool> Play(AnimatorState next, int squares, Action<float>? carry)
    {
        var playback = Enter(next, squares, carry);
        return IsActive ? playback.End() : Task.FromResult(false);
    }

    private AnimatorState Find(string name) => states.Find(one => one.Name == name)
        ?? new AnimatorState(name, name) { Then = ClipOf(states[0]).Loop is null ? null : states[0].Name };

    /// <summary>The first state is there from the start; it is not seen coming.</summary>
    private void Begin()
    {
        Enter(state ?? states[0]).Skip(CycleOffset);
        mustLook = true;
    }

    private void Follow(string next)
    {
        Enter(Find(next));
        startFrame = 0;
        // Back at the beginning the flags count that were set meanwhile.
        if (state == states[0]) mustLook = true;
    }

    /// <summary>Where triggers and flags lead now.</summary>
    private void Look()
    {
        if (triggers.Count > 0)
        {
            var asked = states.Find(one => one.On is not null && triggers.Remove(one.On));
            if (asked is not null)
            {
                Enter(asked);
                return;
            }
            Game.Log.Warn($"{this} has no state for the trigger {string.Join(", ", triggers)}.");
            triggers.Clear();
        }
        // What is played once is not broken off by a flag.
        if (!mustLook || main is { HasEnded: false, Clip.Loop: null }) return;
        mustLook = false;
        var held = states.Find(one => one.HasCondition && one.Holds(this)) ?? (state!.HasCondition ? states[0] : state);
        if (held != state) Enter(held);
    }

    private Playback Enter(AnimatorState next, int squares = 1, Action<float>? carry = null)
    {
        main?.Cancel();
        var clip = ClipOf(next);
        foreach (var poser in Movers) poser.Change(clip);
        drawing = Movers.Length > 0 ? Movers[0].Drawing : null;
        state = next;
        if (next != states[0]) Game.Clock.Ambient.ReportMotion(1);
        startFrame = Game.Clock.Frame;
        return main = new Playback(clip, GameObject, Game.WaitScheduler, squares, carry);
    }

    private Clip ClipOf(AnimatorState wanted)
    {
        if (wanted.Clip is { } own) return own;
        if (wanted.ClipName is not { } name) return new Clip(wanted.Name, 0);
        if (Movers.Select(poser => poser.Find(name)).FirstOrDefault(clip => clip is not null) is { } found) return found;
        if (name != "idle" && Game.PuppetRigs.IsMissedFirst(drawing, name))
            Game.Log.Error($"{this} can't play \"{name}\": no clip of that name is written for {drawing ?? "anything but puppets"}.");
        return new Clip(name, 0);
    }

    private float SpeedOf(AnimatorState one) => one.Speed * (one.SpeedBy is { } by && numbers.TryGetValue(by, out var number) ? number : 1);

    private void Show(float delta)
    {
        main!.Show();
        foreach (var playback in added) playback.Show();
        foreach (var poser in Movers) poser.Show(main, added, delta);
    }

    private void Call(ClipEvent moment)
    {
        if (moment is ClipSoundEvent sound)
        {
            player?.Play(sound with { Volume = sound.Volume * Volume }, GameObject);
            return;
        }
        foreach (var component in GameObject.AllBelow<Component>().Concat(Above()).ToArray())
        {
            if (moment.CallOn(component)) return;
        }
        Game.Log.Error($"{this} should call {moment.Method} {moment.Time} s into a clip, but no component on, below or above its object "
            + "has such a method.");

        IEnumerable<Component> Above()
        {
            for (var gameObject = GameObject.Parent; gameObject is not null; gameObject = gameObject.Parent)
            {
                foreach (var component in gameObject.Components) yield return component;
            }
        }
    }
}
