namespace Pawnhollow.Engine;

/// <summary>
/// A state machine that plays clips on the puppet of its object, or on those of the objects below it, also while they are out of view. Triggers and
/// flags switch states. On an inactive object, they take effect when it becomes active.
/// </summary>
/// <example><code>
/// new Animator(
///     new("Idle", "idle"),
///     new("Walk", "walk") { On = "Move", Then = "Idle" },
///     new("Sad", "sad") { While = "Sad" });
/// </code></example>
public sealed class Animator : Component
{
    /// <summary>Limit of state changes in a frame. Without it, a cycle of states without clips would never end.</summary>
    private const int MaxClipsInAFrame = 20;

    private readonly List<AnimatorState> states;
    private readonly HashSet<string> flags = [];
    private readonly HashSet<string> triggers = [];
    private readonly List<Playback> added = [];
    private readonly Action<ClipEvent> call;
    [Inject(Optional = true)] private IClipSoundPlayer? player = null;
    private PuppetPoser[]? posers;
    private string? drawing;
    private AnimatorState? state;
    private Playback? main;
    private long startFrame;
    private bool mustCheckFlags;

    /// <summary>Starts in the first state. Without states, a puppet plays its clip "idle".</summary>
    public Animator(params IEnumerable<AnimatorState> states)
    {
        this.states = [.. states];
        if (this.states.Count == 0) this.states.Add(new AnimatorState("Idle", "idle"));
        call = Call;
    }

    /// <summary>Speed factor of all clips; 0 pauses them.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>Volume of the clips' sounds, 0 to 1.</summary>
    public float Volume { get; set; } = 1;

    /// <summary>Where the loop of the first state starts, 0 to 1. Different values keep identical characters from moving in step.</summary>
    public float CycleOffset { get; set; }

    /// <summary>Name of the current state.</summary>
    public string State => (state ?? states[0]).Name;

    /// <summary>Duration of the current state's clip, in seconds.</summary>
    public float Length => main is null ? 0 : main.Length / state!.Speed;

    /// <summary>Whether the puppet has another drawing since the clip began. That drawing may have its own version of the clip.</summary>
    private bool IsChanged => Posers.Length > 0 && drawing != Posers[0].Drawing;

    /// <summary>Whether only the idle loop plays. Its speed follows the ambient clock, which slows down when there is no input.</summary>
    private bool IsIdle => state == states[0] && main!.Clip.Loop is not null;

    private PuppetPoser[] Posers => posers ??= [.. Puppets(GameObject).Select(puppet => new PuppetPoser(puppet))];

    /// <summary>Sets a flag for the conditions of states.</summary>
    public void Set(string flag, bool value)
    {
        if (value ? flags.Add(flag) : flags.Remove(flag)) mustCheckFlags = true;
    }

    /// <summary>Enters the state with this trigger at the next update, or when the object becomes active.</summary>
    public void Trigger(string name) => triggers.Add(name);

    /// <summary>Withdraws a trigger that has not been processed yet.</summary>
    public void Reset(string trigger) => triggers.Remove(trigger);

    /// <summary>
    /// Plays a state or a clip by name. After a clip, returns to the first state if that is a loop; otherwise keeps the last pose, such as
    /// an open door. Completes at the end of the clip or of the first loop. Returns false if another clip interrupts it or the object
    /// becomes inactive.
    /// </summary>
    public Task<bool> Play(string name) => Play(Find(name), 1, null);

    /// <summary>
    /// Like <see cref="Play(string)"/>, for a move over several cells. Calls <paramref name="carry"/> with the covered part of the
    /// distance, 0 to 1; the caller moves the object.
    /// </summary>
    public Task<bool> Travel(string name, int cells, Action<float> carry, float speed = 1)
    {
        var walk = Find(name);
        return Play(walk with { Speed = walk.Speed * speed }, cells, carry);
    }

    /// <summary>
    /// Plays a clip once, also one that is a loop, then returns to the current state, whichever that is. A state that a flag asks for
    /// interrupts it. Completes like <see cref="Play(string)"/>.
    /// </summary>
    public Task<bool> PlayOnce(string clip)
    {
        var once = new AnimatorState(clip, clip) { Then = state?.Then ?? State, YieldsToFlags = true };
        return Play(once with { Clip = ClipOf(once) with { Loop = null } }, 1, null);
    }

    /// <summary>Plays a clip once on top of the current state, such as a blink.</summary>
    public Task<bool> PlayAdditive(string clip)
    {
        if (!IsActive) return Task.FromResult(false);
        var playback = new Playback(ClipOf(new AnimatorState(clip, clip)), GameObject, Game.WaitScheduler);
        added.Add(playback);
        return playback.End();
    }

    /// <summary>Shows the last pose of a state immediately.</summary>
    public void JumpTo(string name)
    {
        Enter(Find(name)).Skip();
        Show(0);
    }

    /// <summary>Looks up the clips of all states, so that missing ones are logged at once and not in the middle of play.</summary>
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
            CheckTransitions();
            var playing = main!;
            var speed = state!.Speed * (IsIdle ? Game.Clock.Ambient.Speed : 1);
            left = playing.Advance(startFrame == Game.Clock.Frame ? 0 : left * speed, call) / speed;
            if (!IsActive) return;
            if (playing == main && playing.HasEnded && state!.Then is { } next) Follow(next);
            if (playing == main) break;
        }
        for (var i = 0; i < added.Count; i++) added[i].Advance(delta * Speed, call);
        added.RemoveAll(static playback => playback.HasEnded || playback.WasCancelled);
        if (IsActive) Show(delta);
    }

    /// <summary>Returns the puppets of the object, or those below it that have no other animator.</summary>
    private static IEnumerable<Puppet> Puppets(GameObject gameObject) => gameObject.Find<Puppet>() is not null
        ? gameObject.All<Puppet>()
        : gameObject.Children.Where(child => child.Find<Animator>() is null).SelectMany(Puppets);

    private Task<bool> Play(AnimatorState next, int cells, Action<float>? carry)
    {
        var playback = Enter(next, cells, carry);
        return IsActive ? playback.End() : Task.FromResult(false);
    }

    private AnimatorState Find(string name) => states.Find(one => one.Name == name)
        ?? new AnimatorState(name, name) { Then = ClipOf(states[0]).Loop is null ? null : states[0].Name };

    /// <summary>Enters the state as if it was reached earlier: in its loop or last pose, without playing its beginning.</summary>
    private void Begin()
    {
        Enter(state ?? states[0]).Skip(CycleOffset);
        mustCheckFlags = true;
    }

    private void Follow(string next)
    {
        Enter(Find(next));
        startFrame = 0;
        // Flags don't interrupt one-shot clips. Back in the first state, check the flags that were set meanwhile.
        if (state == states[0]) mustCheckFlags = true;
    }

    /// <summary>Enters the state that the triggers and flags ask for.</summary>
    private void CheckTransitions()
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
        // Flags don't interrupt the one-shot clip of a state.
        if (!mustCheckFlags || main is { HasEnded: false, Clip.Loop: null } && !state!.YieldsToFlags) return;
        var held = states.Find(one => one.While is not null && flags.Contains(one.While));
        if (state!.YieldsToFlags && (held is null || held.Name == state.Then)) return;
        mustCheckFlags = false;
        held ??= state.While is not null ? states[0] : state;
        if (held != state) Enter(held);
    }

    private Playback Enter(AnimatorState next, int cells = 1, Action<float>? carry = null)
    {
        main?.Cancel();
        var clip = ClipOf(next);
        foreach (var poser in Posers) poser.Change(clip);
        drawing = Posers.Length > 0 ? Posers[0].Drawing : null;
        state = next;
        if (next != states[0]) Game.Clock.Ambient.ReportMotion(1);
        startFrame = Game.Clock.Frame;
        return main = new Playback(clip, GameObject, Game.WaitScheduler, cells, carry);
    }

    private Clip ClipOf(AnimatorState wanted)
    {
        if (wanted.Clip is { } own) return own;
        if (wanted.ClipName is not { } name) return new Clip(0);
        if (Posers.Select(poser => poser.Find(name)).FirstOrDefault(clip => clip is not null) is { } found) return found;
        if (name != "idle" && Game.PuppetRigs.AddMissingClip(drawing, name))
            Game.Log.Error($"{this} can't play \"{name}\": there is no clip of that name for {drawing ?? "objects without a puppet"}.");
        return new Clip(0);
    }

    private void Show(float delta)
    {
        main!.Show();
        foreach (var playback in added) playback.Show();
        foreach (var poser in Posers) poser.Show(main, added, delta);
    }

    private void Call(ClipEvent clipEvent)
    {
        if (clipEvent is ClipSoundEvent sound)
        {
            player?.Play(sound with { Volume = sound.Volume * Volume }, GameObject);
            return;
        }
        foreach (var component in GameObject.AllBelow<Component>().Concat(Above()).ToArray())
        {
            if (clipEvent.CallOn(component)) return;
        }
        Game.Log.Error($"{this} should call {clipEvent.Method} {clipEvent.Time} s into a clip, but no component on, below or above its object "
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
