using System.Numerics;

namespace Pawnhollow;

/// <summary>Shows how a seller feels about the child: he wakes up, calls, chats, is glad of a trade, and sleeps alone.</summary>
public sealed class Seller : Component
{
    private static readonly string[] Triggers = ["Call", "Talk", "Awake", "Idle", "Cheer", "Happy", "Sleep"];

    [Self(Optional = true)] private readonly Animator? animator = null;
    [Inject(Optional = true)] private readonly AudioSystem? audio = null;

    private IPlayingSound? voice;

    public AudioEvent? AudioAwake { get; init; }

    public AudioEvent? AudioCall { get; init; }

    public AudioEvent? AudioSleep { get; init; }

    public AudioEvent? AudioHappy { get; init; }

    public AudioEvent? AudioSad { get; init; }

    /// <summary>Whether there is still anything to sell.</summary>
    public Func<bool> HasGoods { get; set; } = () => true;

    /// <summary>Greets the child, which comes near. A seller who can't move his limbs hops.</summary>
    public void CallIn()
    {
        if (animator is null) _ = Run(Hop);
        else Act(("Awake", AudioAwake, 1), ("Call", AudioCall, 2));
    }

    /// <summary>Calls after the child, which goes away, and falls asleep.</summary>
    public void CallOut() => Act(("Call", AudioCall, 2), ("Sleep", AudioSleep, 0));

    /// <summary>Is glad that the child has bought something.</summary>
    public void Trade()
    {
        if (animator is null) Say(AudioHappy);
        else Act(("Happy", AudioHappy, 6));
    }

    /// <summary>Is sorry that the child can't buy what it wants.</summary>
    public void Fail() => Act(("Cheer", AudioSad, 1), ("Sleep", AudioSleep, 0));

    public void Sleep() => animator?.Trigger("Sleep");

    private async Task Hop()
    {
        var ground = GameObject.Position;
        await GameObject.Move(ground + Vector2.UnitY, 0.2, Ease.BackOut);
        await GameObject.Move(ground, 0.2, Ease.BackOut);
    }

    /// <summary>Does one thing after the other, instead of what he was doing. In the end he chats or falls asleep.</summary>
    private void Act(params (string Trigger, AudioEvent? Sound, double Seconds)[] acts)
    {
        if (animator is null) return;
        StopRoutines();
        foreach (var trigger in Triggers) animator.Reset(trigger);
        _ = Run(async () =>
        {
            foreach (var (trigger, sound, seconds) in acts)
            {
                animator.Trigger(trigger);
                Say(sound);
                if (seconds > 0) await RealSeconds(seconds);
            }
            if (acts[^1].Trigger == "Sleep") return;
            animator.Trigger(HasGoods() ? "Talk" : "Sleep");
            if (!HasGoods()) Say(AudioSleep);
        });
    }

    /// <summary>He has only one voice: who greets and finds a coin at once hears how glad he is.</summary>
    private void Say(AudioEvent? sound)
    {
        voice?.Stop();
        voice = audio?.PlayAtCamera(sound);
    }
}
