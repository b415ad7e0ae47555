namespace Pawnhollow.Shelf;

/// <summary>Profile form of the legacy games: name and assist mode.</summary>
public sealed class ProfileMenu : View, ILocalizerCallbackReceiver
{
    public required Label Title { get; init; }

    public required TextField InputField { get; init; }

    public required Label AssistModeTitle { get; init; }

    public required Label AssistModeBody { get; init; }

    /// <summary>Describes what tapping the toggles would do.</summary>
    public required Label AssistModeText { get; init; }

    public required Toggle AssistModeToggle { get; init; }

    /// <summary>Second toggle for the same setting, kept in sync with the first.</summary>
    public required Toggle AssistModeToggle2 { get; init; }

    /// <summary>Deletes the profile's progress.</summary>
    public required TimedButton ResetButton { get; init; }

    public required Button ValidateButton { get; init; }

    public Button? CloseButton { get; init; }

    public required ErrorDisplayer ErrorDisplayer { get; init; }

    public string ActivateButtonText { get; set; } = "Activate";

    public string DeactivateButtonText { get; set; } = "Deactivate";

    public string ProfileName { get => InputField.Value; set => InputField.Value = value; }

    /// <summary>Changing this value in code raises <see cref="AssistModeChanged"/>; a tap on a toggle does not.</summary>
    public bool AssistMode
    {
        get => AssistModeToggle.Value;
        set
        {
            if (value != AssistMode) AssistModeChanged.Raise(value);
            AssistModeToggle.SetQuietly(value);
            AssistModeToggle2.SetQuietly(value);
            RefreshAssistModeLabel(value);
        }
    }

    public bool ResetButtonEnabled { get => ResetButton.GameObject.Active; set => ResetButton.GameObject.Active = value; }

    public string? ErrorMessage { get => ErrorDisplayer.ErrorMessage; set => ErrorDisplayer.ErrorMessage = value; }

    public event Action? Validated;

    public event Action<bool>? AssistModeChanged;

    public event Action? Closed;

    public event Action? InputChanged;

    public event Action? ResetRequested;

    public void RefreshAssistModeLabel(bool assistMode) => AssistModeText.Text = assistMode ? DeactivateButtonText : ActivateButtonText;

    public void OnAfterLocalize(Glocale locale, Localizer localizer) => RefreshAssistModeLabel(AssistMode);

    protected override void OnCreated()
    {
        base.OnCreated();
        ValidateButton.Clicked += () => Validated.Raise();
        AssistModeToggle.Changed += AssistModeToggle2.SetQuietly;
        AssistModeToggle2.Changed += AssistModeToggle.SetQuietly;
        InputField.Changed += _ => InputChanged.Raise();
        ResetButton.Completed += () => ResetRequested.Raise();
        CloseButton?.Clicked += () => Closed.Raise();
    }
}
