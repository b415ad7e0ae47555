using Pawnhollow.Localisation;

namespace Pawnhollow;

/// <summary>
/// Tries what the game tells the service for parents: an account, a change of it, a certificate for a child. It also writes an account as it is
/// stored, and reads it again. None of that touches the account of this device.
/// </summary>
public sealed class AccountTester : DebuggerMenu
{
    private readonly TextField email = new(name: "email") { Hint = "Mail address", CharacterLimit = 60 };
    private readonly TextField child = new(name: "child") { Hint = "Name of a child", CharacterLimit = 60 };
    private readonly Label told = Say("", 19);
    private readonly ParentAccount account = new();

    [Inject] private readonly ParentsService service = null!;
    [Inject] private readonly LocaleManager locales = null!;

    protected override void OnCreated()
    {
        base.OnCreated();
        told.Text = service.IsThere ? $"The parent {account.Uuid}" : "Nobody listens: the game was started without the addresses of services.";
        Add(Scrolled(new Column(12, "Parents")
        {
            new Row(16, "Fields") { email.Sized(380, 64), child.Sized(300, 64) },
            Line("Newsletter", new Toggle("switch", account.Newsletter, changed: isOn => account.Newsletter = isOn, name: "newsletter")),
            new Row(16, "Requests")
            {
                Act("Create", () => Send(() => Tell(false)), "create account"), Act("Update", () => Send(() => Tell(true)), "update account"),
                Act("Certificate", () => Send(() => service.RequestCertificate(account.Uuid, child.Value)), "certificate"),
            },
            Act("Write and read", TestJson, "write and read"),
            told.High(160).FillWidth(),
        }.Aligned(Anchor.TopLeft)));
    }

    private Task<BackendResponse> Tell(bool isKnown)
    {
        account.Email = email.Value;
        return service.Tell(account, isKnown, locales.CurrentLocaleUI.CultureName);
    }

    private void Send(Func<Task<BackendResponse>> ask) => _ = Run(async () =>
    {
        told.Text = "Sending…";
        var answer = await ask();
        var errors = (answer.Errors ?? []).SelectMany(field => field.Value.Select(error => $"{field.Key}: [{error.Code}] {error.Message}"));
        told.Text = answer switch
        {
            { Errors.Count: > 0 } => string.Join("\n", errors),
            { IsTaken: false } => "No answer. The log says why.",
            { Certificate.RequestUuid: { Length: > 0 } number } => $"The certificate is made under {number}.",
            _ => "Taken.",
        };
    });

    /// <summary>With errors in it, since nothing else of an account has parts of its own.</summary>
    private void TestJson()
    {
        var before = new ParentAccount
        {
            Email = email.Value,
            Newsletter = account.Newsletter,
            BackendErrors = { ["field"] = [new BackendError("This is a field test message", "Field.Error")] },
        };
        var text = FieldJsonSerializer.Plain.Serialize(before);
        var after = FieldJsonSerializer.Plain.Deserialize<ParentAccount>(text)!;
        var isSame = (after.Uuid, after.Email, after.Newsletter) == (before.Uuid, before.Email, before.Newsletter)
            && after.BackendErrors.Count == 1 && after.BackendErrors["field"].SequenceEqual(before.BackendErrors["field"]);
        told.Text = $"{(isSame ? "The same again" : "Something is lost")}:\n{text}";
    }
}
