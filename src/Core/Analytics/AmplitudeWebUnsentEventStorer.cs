/*
 * Keeps analytics events in a single app data entry, converting each one through UnsentEvent. Save
 * stores a new list with only the events it is given, so pass the whole queue.
 */
namespace Pawnhollow.Core;

/// <summary>Stores unsent analytics events between sessions.</summary>
public sealed class AmplitudeWebUnsentEventStorer(IAppDataStorage dataStorage)
{
    private const string Key = "amplitudeQueue";

    public void Save(IEnumerable<AmplitudeEvent> events) =>
        dataStorage.Set(Key, new UnsentEvents { Events = [.. events.Select(UnsentEvent.From)] });

    /// <summary>Returns the stored events and skips unreadable ones.</summary>
    public List<AmplitudeEvent> GetUnsentEvents()
    {
        var events = new List<AmplitudeEvent>();
        // OfType skips null entries in the stored list.
        foreach (var stored in dataStorage.GetOrCreateSafe<UnsentEvents>(Key).Events.OfType<UnsentEvent>())
        {
            // Caught per event, so one bad property doesn't cost the others.
            try
            {
                events.Add(stored.ToAmplitudeEvent());
            }
            catch (Exception exception) when (exception is FormatException or OverflowException or ArgumentException)
            {
                // Logs only the type, since the message can quote stored text.
                dataStorage.Log.Warn($"An unreadable analytics event was left out: {exception.GetType().Name}.");
            }
        }
        return events;
    }
}
