/*
 * Sends requests about a throwaway account to the parent service and shows the outcome in one
 * shared label, where each result replaces the last. The request buttons hand a function to Send,
 * which awaits it and turns the response into text. TestJson stays local and only checks that an
 * account survives being written and read. The newsletter switch changes the account at once,
 * whereas the mail address is copied from its field when a request or test runs.
 */
using Pawnhollow.Localisation;

namespace Pawnhollow;

/// <summary>
/// Debug page for the parent service: sends test requests and checks the serialization of an account. Uses a test account, so that of the
/// device stays unchanged.
/// </summary>
public sealed class AccountTester : DebuggerMenu
{
    private readonly TextField email = new(name: "email") { Hint = "Mail address", CharacterLimit = 60 };
    private readonly TextField child = new(name: "child") { Hint = "Name of a child", CharacterLimit = 60 };
    private readonly Label result = MakeLabel("", 19);
    private readonly ParentAccount account = new();

    [Inject] private readonly ParentsService service = null!;
    [Inject] private readonly LocaleManager locales = null!;

    protected override void OnCreated()
    {
        base.OnCreated();
        // This only chooses the text: the buttons below are added in both cases.
        result.Text = service.IsConfigured
            ? $"Test user {account.Uuid}"
            : "The parent service is not configured: the game was started without service addresses.";
        Add(MakeScrollable(new Column(12, "Parents")
        {
            new Row(16, "Fields") { email.Sized(380, 64), child.Sized(300, 64) },
            MakeRow("Newsletter", new Toggle("switch", account.Newsletter, changed: isOn => account.Newsletter = isOn, name: "newsletter")),
            new Row(16, "Requests")
            {
                MakeButton("Create", () => Send(() => SaveUser(false)), "create account"), MakeButton("Update", () => Send(() => SaveUser(true)), "update account"),
                MakeButton("Certificate", () => Send(() => service.RequestCertificate(account.Uuid, child.Value)), "certificate"),
            },
            MakeButton("Write and read", TestJson, "write and read"),
            result.High(160).FillWidth(),
        }.Aligned(Anchor.TopLeft)));
    }

    /// <summary>
    /// Create passes false and Update true. Both send the same account object, so an update refers
    /// to the Uuid that was created before.
    /// </summary>
    private Task<BackendResponse> SaveUser(bool isKnown)
    {
        account.Email = email.Value;
        return service.SaveUser(account, isKnown, locales.CurrentLocaleUI.CultureName);
    }

    /// <summary>
    /// Takes a function instead of a running task, so that "Sending…" is shown before the request
    /// starts. The task is discarded, so the click handler doesn't wait for the answer.
    /// </summary>
    private void Send(Func<Task<BackendResponse>> ask) => _ = Run(async () =>
    {
        result.Text = "Sending…";
        var answer = await ask();
        // Flattens the errors to one line each: a field with two errors gives two lines that start
        // with the same key. Null counts as no errors.
        var errors = (answer.Errors ?? []).SelectMany(field => field.Value.Select(error => $"{field.Key}: [{error.Code}] {error.Message}"));
        // The order matters: errors come first, so that an answer that isn't accepted but has
        // errors shows them instead of "No response".
        result.Text = answer switch
        {
            { Errors.Count: > 0 } => string.Join("\n", errors),
            { IsAccepted: false } => "No response. See the log for the reason.",
            { Certificate.RequestUuid: { Length: > 0 } number } => $"The certificate is made under {number}.",
            _ => "Taken.",
        };
    });

    /// <summary>Serializes an account and reads it again. It contains errors, because they are the only nested part.</summary>
    private void TestJson()
    {
        // A new account keeps the made-up error out of the one that the requests send.
        var before = new ParentAccount
        {
            Email = email.Value,
            Newsletter = account.Newsletter,
            BackendErrors = { ["field"] = [new BackendError("This is a field test message", "Field.Error")] },
        };
        var text = FieldJsonSerializer.Untyped.Serialize(before);
        var after = FieldJsonSerializer.Untyped.Deserialize<ParentAccount>(text)!;
        // Reading creates new lists, so the errors are compared one by one. The count comes first,
        // so that lost errors give false before the lookup.
        var isSame = (after.Uuid, after.Email, after.Newsletter) == (before.Uuid, before.Email, before.Newsletter)
            && after.BackendErrors.Count == 1 && after.BackendErrors["field"].SequenceEqual(before.BackendErrors["field"]);
        result.Text = $"{(isSame ? "The same again" : "Something is lost")}:\n{text}";
    }
}
