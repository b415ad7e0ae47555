using System.Text;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Pawnhollow.Backend;
using Pawnhollow.Framework;

namespace Pawnhollow.Sync;

/// <summary>
/// Sends messages to a service, each once and one after the other. What does not arrive waits in a file, and is sent with the next message or after
/// the next start. So whatever a grown-up has asked for is kept until it is done, or refused.
/// </summary>
/// <typeparam name="T">A message, as it waits in the file.</typeparam>
/// <example><code>
/// outbox = new Outbox&lt;Letter&gt;("letters.json", letter => service.Send(letter), game, routines);
/// outbox.Send();                                // what is left from the last time
/// outbox.Add(letter);                           // nobody waits for it
/// await outbox.Deliver(letter, attempt);        // a grown-up waits, and hears why it does not arrive
/// </code></example>
public sealed class Outbox<T> where T : class
{
    private readonly string file;
    private readonly Func<T, Task> send;
    private readonly Func<T, bool> isDue;
    private readonly Game game;
    private readonly DataFolder folder;
    private readonly RoutineScope routineScope;
    private readonly List<T> waiting = [];

    /// <summary>Those that are sent just now for somebody, and in which attempt he waits.</summary>
    private readonly Dictionary<T, PendingOperation?> delivered = [];

    private Routine? sending;

    /// <summary>Why the last message that was sent behind the game still waits.</summary>
    private ServiceException? failure;
    private bool hasMore;

    /// <param name="file">The name of its file.</param>
    /// <param name="send">Sends a message. It fails when that does not arrive.</param>
    /// <param name="game">When it ends, what is on its way still has a second.</param>
    /// <param name="routineScope">Sends behind the game.</param>
    /// <param name="isDue">Whether a message can be sent now; without it, each can.</param>
    /// <param name="folder">Where its file lies, if not where the game keeps all else.</param>
    public Outbox(string file, Func<T, Task> send, Game game, RoutineScope routineScope, Func<T, bool>? isDue = null, DataFolder? folder = null)
    {
        (this.file, this.send, this.game, this.routineScope, this.isDue) = (file, send, game, routineScope, isDue ?? (_ => true));
        this.folder = folder ?? game.Data;
        Load();
        game.Quitting += End;
    }

    /// <summary>The service never takes this message, and nobody waits for it any more.</summary>
    public event Action<T>? Refused;

    /// <summary>Other messages are here than before, or somebody no longer waits for one.</summary>
    public event Action? Changed;

    /// <summary>Whether anything is on its way.</summary>
    public bool IsSending => IsDelivering || sending is { IsRunning: true };

    /// <summary>Whether anything is on its way that somebody has waited for at first.</summary>
    public bool IsDelivering => delivered.Count > 0;

    /// <summary>The oldest one first.</summary>
    public IReadOnlyCollection<T> Waiting => waiting;

    /// <summary>Whether somebody waits for this message just now, and hears himself whether it arrives.</summary>
    public bool IsAwaited(T message) => delivered.TryGetValue(message, out var pendingOperation) && pendingOperation is not { IsAbandoned: true };

    public void Add(T message)
    {
        waiting.Add(message);
        Save();
        Send();
    }

    /// <summary>
    /// Sends a message for somebody who waits until it has arrived. It lies in the file before it leaves. When it does not arrive, who still waits
    /// hears why, and it is forgotten. So it is when he can still turn back, and does. Who has gone on was promised that it is done: then it is
    /// sent again, as all others are.
    /// </summary>
    /// <param name="message">What is sent.</param>
    /// <param name="pendingOperation">In which it is waited for.</param>
    public async Task Deliver(T message, PendingOperation? pendingOperation = null)
    {
        delivered.Add(message, pendingOperation);
        pendingOperation?.Abandoned += () => Changed.Raise();
        waiting.Add(message);
        Save();
        try
        {
            await send(message);
            Remove(message);
        }
        catch (OperationCanceledException) when (pendingOperation is { Token.IsCancellationRequested: true })
        {
            // Who closes the window has not changed his mind.
            if (!game.IsEnding) Remove(message);
            throw;
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            if (IsAwaited(message) && !game.IsEnding)
            {
                Remove(message);
                throw;
            }
            if (ServiceFaults.IsForEver(exception)) Refuse(message, exception);
            else game.Log.Info($"A message waits in {file} for the next time: {exception.GetBaseException().Message}");
            failure = exception as ServiceException;
        }
        finally
        {
            delivered.Remove(message);
        }
    }

    /// <summary>Sends all that is due, if it is not doing so already.</summary>
    public void Send()
    {
        hasMore = true;
        if (sending is { IsRunning: true }) return;
        sending = routineScope.Run(async () =>
        {
            // What comes while a pass fails deserves a pass of its own.
            while (hasMore && !game.IsEnding)
            {
                hasMore = false;
                await SendAll();
            }
        });
    }

    /// <summary>The same for somebody who is about to leave. Fails with an <see cref="UnsentException"/> when anything that is due does not arrive.</summary>
    public async Task Flush(CancellationToken token = default)
    {
        if (waiting.Count == 0) return;
        Send();
        await Until(() => !IsSending, token);
        if (waiting.Exists(one => isDue(one))) throw new UnsentException(file, failure);
    }

    /// <summary>Changes messages that wait.</summary>
    public void Change(Predicate<T> which, Action<T> change)
    {
        var found = waiting.FindAll(which);
        found.ForEach(change);
        if (found.Count > 0) Save();
    }

    /// <summary>Deletes messages for good, also from the copies of the file.</summary>
    public void Forget(Predicate<T> which)
    {
        if (waiting.RemoveAll(which) > 0) Save();
        folder.DeleteCopies(file);
    }

    private async Task SendAll()
    {
        while (!game.IsEnding && waiting.Find(one => !delivered.ContainsKey(one) && isDue(one)) is { } oldest && await IsDone(oldest)) Remove(oldest);
    }

    private async Task<bool> IsDone(T message)
    {
        try
        {
            await send(message);
            return true;
        }
        catch (ServiceException exception)
        {
            if (ServiceFaults.IsForEver(exception)) Refuse(message, exception);
            else game.Log.Info($"{waiting.Count} messages wait in {file} for the next time: {exception.Message}");
            failure = exception;
            return !waiting.Contains(message);
        }
        catch (OperationCanceledException)
        {
            // Another user has signed in meanwhile, for whom other messages may be due.
            return !waiting.Contains(message);
        }
    }

    private void Refuse(T message, Exception failure)
    {
        game.Log.Error($"The service never takes this message of {file}, so it is let go: {failure.Message}");
        Remove(message);
        Refused.Raise(message);
    }

    private void Remove(T message)
    {
        if (waiting.Remove(message)) Save();
    }

    /// <summary>What is on its way may arrive, so that it is not sent again at the next start.</summary>
    private void End()
    {
        if (sending is { IsRunning: true }) game.FinishBeforeExit(sending);
        // A full disk takes no shorter list, but it lets go of the old one. It may be so full that this was not noticed yet.
        else if (waiting.Count == 0 && !folder.IsFlushed(file)) folder.Delete(file);
    }

    /// <summary>Of a damaged file, those count that stand before the damage.</summary>
    private void Load()
    {
        try
        {
            if (folder.ReadOrProtect(file) is not { } bytes) return;
            using var reader = new JsonTextReader(new StringReader(Encoding.UTF8.GetString(bytes))) { DateParseHandling = DateParseHandling.None };
            foreach (var one in Read(reader)) waiting.Add(one);
        }
        catch (Exception exception) when (exception is JsonException or UnreadableDataException)
        {
            game.Log.Error($"{file} is damaged and was kept as {folder.BackUpDamaged(file)}. {waiting.Count} messages were read.");
        }
    }

    private static IEnumerable<T> Read(JsonTextReader reader)
    {
        if (!reader.Read() || reader.TokenType != JsonToken.StartArray) throw new JsonException("It is no list.");
        while (reader.Read() && reader.TokenType != JsonToken.EndArray)
            yield return FieldJsonSerializer.Plain.Deserialize<T>(JObject.Load(reader).ToString())!;
        if (reader.TokenType != JsonToken.EndArray) throw new JsonException("It has no end.");
    }

    private void Save()
    {
        folder.WriteSoon(file, Encoding.UTF8.GetBytes(FieldJsonSerializer.Plain.Serialize(waiting.ToArray())));
        Changed.Raise();
    }
}
