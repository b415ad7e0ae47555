namespace Pawnhollow.Shelf;

/// <summary>Plays sounds when a board object is captured and when a piece enters or leaves its cell.</summary>
public sealed class BoardPieceAudioTrigger : Component
{
    [Self] private AudioTrigger audioTrigger = null!;
    [Child] private BoardPieceInteractor interactor = null!;

    public AudioEvent? OnEatenAudio { get; init; }

    public AudioEvent? OnEnterAudio { get; init; }

    public AudioEvent? OnExitAudio { get; init; }

    protected override void OnStarted()
    {
        interactor.Eaten += OnEaten;
        interactor.Entered += OnEnter;
        interactor.Exited += OnExit;
    }

    protected override void OnDestroyed()
    {
        interactor.Eaten -= OnEaten;
        interactor.Entered -= OnEnter;
        interactor.Exited -= OnExit;
    }

    private Task OnEaten(BoardPieceInteractor _) => Play(OnEatenAudio);

    private Task OnEnter(BoardPieceInteractor _) => Play(OnEnterAudio);

    private Task OnExit(BoardPieceInteractor _) => Play(OnExitAudio);

    private Task Play(AudioEvent? sound)
    {
        if (sound is not null) audioTrigger.Trigger(sound);
        return Task.CompletedTask;
    }
}
