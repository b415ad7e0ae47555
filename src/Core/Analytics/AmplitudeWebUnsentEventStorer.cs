namespace Pawnhollow.Core;

/// <summary>Keeps the events that could not be sent yet from one start to the next.</summary>
public sealed class AmplitudeWebUnsentEventStorer(IFullDataStorage dataStorage)
{
    private const string Key = "amplitudeQueue";

    public void Save(IEnumerable<AmplitudeEvent> events) =>
        dataStorage.Set(Key, new UnsentEvents { Events = [.. events.Select(UnsentEvent.From)] });

    /// <summary>What was stored, without those that can't be read.</summary>
    public List<AmplitudeEvent> GetUnsentEvents()
    {
        var events = new List<AmplitudeEvent>();
        foreach (var stored in dataStorage.GetOrCreateSafe<UnsentEvents>(Key).Events.OfType<UnsentEvent>())
        {
            try
            {
                events.Add(stored.ToAmplitudeEvent());
            }
            catch (Exception exception) when (exception is FormatException or OverflowException or ArgumentException)
            {
                dataStorage.Log.Warn($"An analytics event was left out, since it can't be read: {exception.GetType().Name}.");
            }
        }
        return events;
    }
}
