namespace Pawnhollow.Shelf;

/// <summary>Restarts a sound source from the beginning after localisation, because it stops when its sound is replaced.</summary>
public sealed class AudioSourceClipLocalizer : Component, ILocalizerCallbackReceiver
{
    private bool wasPlaying;

    public void OnBeforeLocalize(Glocale locale, Localizer localizer) =>
        wasPlaying = Find(localizer) is { } source && (source.IsPlaying || source.PlaysFromStart);

    public void OnAfterLocalize(Glocale locale, Localizer localizer)
    {
        if (wasPlaying && Find(localizer) is { IsPlaying: false } source) source.Play();
    }

    private static SoundSource? Find(Localizer localizer) =>
        localizer.LocalizedFields.FirstOrDefault(field => field.FieldType == typeof(Sound))?.Container as SoundSource;
}
