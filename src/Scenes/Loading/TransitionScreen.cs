using System.Globalization;

namespace Pawnhollow.Scenes;

/// <summary>
/// Screen that covers a scene change. Controls the <see cref="MonoTransitioner"/> on the same object and shows the loading progress.
/// </summary>
public sealed class TransitionScreen : Component
{
    [Self] private readonly MonoTransitioner transitioner = null!;

    /// <summary>Shows the loading progress as a number from 0 to 100.</summary>
    public Label? ProgressText { get; init; }

    /// <summary>Shown while the screen waits for a confirmation. One of its controls must call <see cref="OutroUserConfirm"/>.</summary>
    public Element? Confirmation { get; init; }

    public SceneTransition? Transition { get; private set; }

    public string FromScene { get; private set; } = "";

    public string ToScene { get; private set; } = "";

    public bool OutroUserConfirmed { get; private set; }

    public TransitionScreenState State
    {
        get;
        private set
        {
            field = value;
            StateChanged.Raise(value);
        }
    }

    /// <summary>Loading progress, 0 to 1.</summary>
    public float Progress
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            if (ProgressText is not null) ProgressText.Text = MathF.Round(value * 100).ToString(CultureInfo.InvariantCulture);
        }
    }

    public event Action<TransitionScreenState>? StateChanged;

    public async Task Intro(SceneTransition transition, string from, string to)
    {
        (Transition, FromScene, ToScene) = (transition, from, to);
        if (!transition.BlocksTouches && GameObject.FindBelow<InputBlocker>() is { } inputBlocker) inputBlocker.GameObject.Active = false;
        State = TransitionScreenState.Intro;
        await transitioner.Intro();
        transitioner.Hide();
        State = TransitionScreenState.IntroComplete;
    }

    /// <summary>Updates <see cref="Progress"/> until the load ends.</summary>
    public async Task Loading(SceneAsyncOperation operation)
    {
        State = TransitionScreenState.Loading;
        while (!operation.HasEnded)
        {
            Progress = operation.Progress;
            await Frame();
        }
        Progress = 1;
    }

    /// <summary>
    /// Uncovers the screen after the delay of the transition. Waits for the user's confirmation first if the transition requires it.
    /// </summary>
    public async Task Outro()
    {
        State = TransitionScreenState.Outro;
        if (Transition is { OutroMode: OutroMode.UserConfirmation })
        {
            if (Confirmation is not null) Confirmation.GameObject.Active = true;
            if (!OutroUserConfirmed) await Until(() => OutroUserConfirmed);
        }
        await RealSeconds(Transition?.OutroDelay ?? 0);
        await Leave();
    }

    /// <summary>Uncovers the screen without delay or confirmation. Also used if the scene failed to load.</summary>
    public async Task Leave()
    {
        await transitioner.Reveal();
        await transitioner.Outro();
        State = TransitionScreenState.OutroComplete;
    }

    /// <summary>Confirms that the screen may be uncovered.</summary>
    public void OutroUserConfirm() => OutroUserConfirmed = true;

    protected override void OnCreated()
    {
        if (Confirmation is not null) Confirmation.GameObject.Active = false;
    }
}
