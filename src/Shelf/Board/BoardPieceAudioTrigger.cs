namespace Pawnhollow.Shelf;

/// <summary>Plays sounds when a board object is captured and when a piece enters or leaves its cell.</summary>
public sealed class BoardPieceAudioTrigger : Component
{
    /// <summary>Plays the sounds. By default the one on the same object.</summary>
    [Self] public AudioTrigger AudioTrigger { get; init; } = null!;

    /// <summary>The interactor of the board object. By default the one on the same object or below it.</summary>
    [Child] public BoardPieceInteractor Interactor { get; init; } = null!;

    public AudioEvent? OnEatenAudio { get; init; }

    public AudioEvent? OnEnterAudio { get; init; }

    public AudioEvent? OnExitAudio { get; init; }

    protected override void OnStarted()
    {
        Interactor.Eaten += OnEaten;
        Interactor.Entered += OnEnter;
        Interactor.Exited += OnExit;
    }

    protected override void OnDestroyed()
    {
        Interactor.Eaten -= OnEaten;
        Interactor.Entered -= OnEnter;
        Interactor.Exited -= OnExit;
    }

    private Task OnEaten(BoardPieceInteractor _) => Play(OnEatenAudio);

    private Task OnEnter(BoardPieceInteractor _) => Play(OnEnterAudio);

    private Task OnExit(BoardPieceInteractor _) => Play(OnExitAudio);

    private Task Play(AudioEvent? sound)
    {
        if (sound is not null) AudioTrigger.Trigger(sound);
        return Task.CompletedTask;
    }
}
