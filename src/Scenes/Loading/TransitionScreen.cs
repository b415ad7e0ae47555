using System.Globalization;

namespace Pawnhollow.Scenes;

/// <summary>
/// What a cover knows of the scenes between which it stands: it lies beside the <see cref="MonoTransitioner"/> and says when that
/// one comes and goes.
/// </summary>
public sealed class TransitionScreen : Component
{
    [Self] private readonly MonoTransitioner transitioner = null!;

    /// <summary>Shows the way of the scene from 0 to 100.</summary>
    public Label? ProgressText { get; init; }

    /// <summary>Appears when the screen waits for the user to let it go; something in it calls <see cref="OutroUserConfirm"/>.</summary>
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

    /// <summary>From 0 to 1.</summary>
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

    /// <summary>Covers the screen.</summary>
    public async Task Intro(SceneTransition transition, string from, string to)
    {
        (Transition, FromScene, ToScene) = (transition, from, to);
        if (!transition.BlocksTouches && GameObject.FindBelow<InputBlocker>() is { } inputBlocker) inputBlocker.GameObject.Active = false;
        State = TransitionScreenState.Intro;
        await transitioner.Intro();
        transitioner.Hide();
        State = TransitionScreenState.IntroComplete;
    }

    /// <summary>Shows how far the scene is, until it is there.</summary>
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

    /// <summary>Uncovers the screen, as soon as the child says so where the transition asks for that.</summary>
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

    /// <summary>Uncovers the screen at once: nothing came that anybody could look forward to.</summary>
    public async Task Leave()
    {
        await transitioner.Reveal();
        await transitioner.Outro();
        State = TransitionScreenState.OutroComplete;
    }

    /// <summary>The child has seen enough of the screen.</summary>
    public void OutroUserConfirm() => OutroUserConfirmed = true;

    protected override void OnCreated()
    {
        if (Confirmation is not null) Confirmation.GameObject.Active = false;
    }
}
