using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// Plays the seller's animations and sounds: waking up, greeting, talking, cheering after a trade, and sleeping when the player is away.
/// </summary>
public sealed class Seller : Component
{
    private static readonly string[] Triggers = ["Call", "Talk", "Awake", "Idle", "Cheer", "Happy", "Sleep"];

    [Self(Optional = true)] private readonly Animator? animator = null;
    [Inject] private readonly AudioSystem audio = null!;

    private IPlayingSound? voice;
    private Routine? hop;

    public AudioEvent? AudioAwake { get; init; }

    public AudioEvent? AudioCall { get; init; }

    public AudioEvent? AudioSleep { get; init; }

    public AudioEvent? AudioHappy { get; init; }

    public AudioEvent? AudioSad { get; init; }

    /// <summary>Whether anything is left to sell.</summary>
    public Func<bool> HasGoods { get; set; } = () => true;

    /// <summary>Greets the player who has come near. A seller without an animator hops.</summary>
    public void CallIn()
    {
        if (animator is not null) PlaySteps(("Awake", AudioAwake, 1), ("Call", AudioCall, 2));
        else if (hop is not { IsRunning: true }) hop = Run(Hop);
    }

    /// <summary>Says goodbye to the player who leaves, then falls asleep.</summary>
    public void CallOut() => PlaySteps(("Call", AudioCall, 2), ("Sleep", AudioSleep, 0));

    /// <summary>Cheers because the player has bought something.</summary>
    public void Trade()
    {
        if (animator is null) Say(AudioHappy);
        else PlaySteps(("Happy", AudioHappy, 6));
    }

    /// <summary>Shakes the head because the player can't pay, then falls asleep.</summary>
    public void Fail() => PlaySteps(("Cheer", AudioSad, 1), ("Sleep", AudioSleep, 0));

    public void Sleep() => animator?.Trigger("Sleep");

    private async Task Hop()
    {
        var ground = GameObject.Position;
        await GameObject.Move(ground + Vector2.UnitY, 0.2, Ease.BackOut);
        await GameObject.Move(ground, 0.2, Ease.BackOut);
    }

    /// <summary>Plays the steps one after the other and cancels the previous ones. Ends with talking or sleeping.</summary>
    private void PlaySteps(params (string Trigger, AudioEvent? Sound, double Seconds)[] steps)
    {
        if (animator is null) return;
        StopRoutines();
        foreach (var trigger in Triggers) animator.Reset(trigger);
        _ = Run(async () =>
        {
            foreach (var (trigger, sound, seconds) in steps)
            {
                animator.Trigger(trigger);
                Say(sound);
                if (seconds > 0) await RealSeconds(seconds);
            }
            if (steps[^1].Trigger == "Sleep") return;
            animator.Trigger(HasGoods() ? "Talk" : "Sleep");
            if (!HasGoods()) Say(AudioSleep);
        });
    }

    /// <summary>Plays a sound and stops the previous one, for example if the player buys something during the greeting.</summary>
    private void Say(AudioEvent? sound)
    {
        voice?.Stop();
        voice = audio.PlayAtCamera(sound);
    }
}
