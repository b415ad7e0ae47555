using System.Net;
using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Localisation;
using Pawnhollow.Scenes;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Screen on which a class code is entered. After an error another code can be entered. Returns whether the profile has joined a class.
/// </summary>
public sealed class JoinClassMenu : ScreenController<bool>
{
    private const string ClassCodeMessage = "Pebblecap.ClassCodeMenu.ClassCodeMessage";

    /// <summary>Seconds for which the complete code is visible before it is checked.</summary>
    private const double CodeVisibleTime = 0.25;

    private readonly Row title = Drawn.Paper(ClassCodeMessage, 34);
    private readonly CodeInputView codeInput = new();
    private readonly PrimaryButton join;
    private readonly IProfile profile;

    [Inject] private readonly IGroupService groups = null!;
    [Inject] private readonly LoginToken login = null!;
    [Inject] private readonly ILoginAccessController users = null!;
    [Inject] private readonly ClassJoiner classes = null!;
    [Inject] private readonly UserTypeManager userTypes = null!;
    [Inject] private readonly Screens screens = null!;
    [Inject] private readonly WaitIndicator indicator = null!;

    /// <param name="profile">The profile that joins the class.</param>
    /// <param name="canSkip">Whether to show a button that goes on without a class, for a pupil that does not know the code.</param>
    public JoinClassMenu(IProfile profile, bool canSkip = false) : base("JoinClassMenu")
    {
        this.profile = profile;
        join = new PrimaryButton(OnJoin, 164, name: "join") { Locked = true };
        codeInput.Changed += () => join.Locked = !codeInput.IsWhole;
        codeInput.WhenEntered(() =>
        {
            if (codeInput.IsWhole) join.Activate();
        });
        var slate = Slate.Make().For(one => one.At(Anchor.Bottom, -84, 80), one => one.At(Anchor.Bottom, -84, 80), one => one.At(Anchor.Bottom, -20, 130));
        slate.Add(new Row(5) { Tile(), Tile(), Tile(), Tile(), Tile() }.At(Anchor.Middle, 0, 130));
        this.Holding(
            new CharacterElement("queen", 0.84f).StandAt((-238, 72), (-238, 72), (-180, 120)),
            slate,
            new CharacterElement("pawn", 0.62f).StandAt((102, 80), (102, 80), (130, 130)),
            new CharacterElement("pawn", 0.62f).StandAt((202, 68), (202, 68), (210, 112)),
            new CharacterElement("pawn", 0.62f).StandAt((298, 84), (290, 84), (290, 134)),
            codeInput.For(one => one.Sized(862, 222).Scaled(1).On(589, 239), one => one.Sized(862, 222).Scaled(0.84f).On(594, 239),
                one => one.Sized(730, 222).Scaled(0.92f).At(Anchor.Top, 0, 190)),
            title.For(one => one.AtMost(860).On(589, 101), one => one.AtMost(700).On(594, 108), one => one.AtMost(664).At(Anchor.Top, 0, 130)),
            join.For(one => one.On(990, 240), one => one.On(984, 240), one => one.At(Anchor.Top, 0, 500)));
        if (!canSkip) return;
        Add(new Button(icon: "right", clicked: () => Complete(false), name: "skip").At(Anchor.TopRight, 28, 27));
        GameObject.Add(new KeyHandler(Key.Escape, () => Complete(false)));
    }

    /// <summary>Addresses an adult by name, because only the classes of the signed-in one are searched.</summary>
    protected override void OnCreated()
    {
        base.OnCreated();
        if (userTypes.UserType != UserType.Student && users.CurrentUser is { } adult)
            title.Elements.OfType<Label>().Single().Localized("ClassCodeMenu.AdultMessage", adult.UserName);
    }

    private static Image Tile() => new Image("interface/school#code-place-full").Sized(24, 32);

    private void OnJoin() => _ = Run(async () =>
    {
        codeInput.Wait();
        join.Locked = true;
        await ClassCodeValidation(codeInput.Code);
    });

    private async Task ClassCodeValidation(string classCode)
    {
        PendingOperation? operation = null;
        try
        {
            // Once the request was sent, the profile joins the class even if the user stops waiting.
            var isDone = await indicator.Run(pendingOperation => Join(classCode, operation = pendingOperation));
            if (isDone || operation is { IsCommitted: true }) Complete(true);
            else codeInput.Reinitialize();
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            await Explain(exception, classCode);
            codeInput.Reinitialize();
        }
    }

    /// <summary>Joins the class. A pupil is added by the code, while an adult must have a class with this code.</summary>
    private async Task Join(string classCode, PendingOperation pendingOperation)
    {
        await RealSeconds(CodeVisibleTime, pendingOperation);
        var own = userTypes.UserType == UserType.Student ? null : await FindOwnClass(classCode, pendingOperation);
        await classes.Join(profile, classCode, own, pendingOperation);
    }

    private async Task<GroupInfo> FindOwnClass(string classCode, PendingOperation pendingOperation)
    {
        var receivedList = await login.Ask(() => groups.GetGroupsInfo(pendingOperation), pendingOperation);
        return receivedList.FirstOrDefault(group => group.Code == classCode) ?? throw (receivedList.IsComplete
            ? new BackendException(HttpStatusCode.NotFound, "None of the classes has this code.")
            : new UnreadableAnswerException("The list of classes is incomplete. The class with this code may be missing in it."));
    }

    private async Task Explain(Exception exception, string classCode)
    {
        Game.Log.Info($"Joining the class failed: {exception.Message}");
        if (exception is BackendException { HasFoundNothing: true })
        {
            await codeInput.Refuse();
            // Only the adult's own classes are searched. The code may be that of a colleague's class.
            var message = userTypes.UserType == UserType.Student ? "Pebblecap.ErrorMessage.InvalidClassCode" : "Pebblecap.ErrorMessage.NoOwnClassCode";
            await ShowError(message, "Pebblecap.TryAgain", classCode);
            return;
        }
        if (login.IsRefused) await ShowError($"Login.Ended.{userTypes.UserType}", "Pebblecap.Ok");
        else await ShowError(LoginDialogs.MessageOf(exception),
            ServiceFaults.Of(exception) is ServiceFault.NoConnection or ServiceFault.NoAnswer ? "Pebblecap.Ok" : "Pebblecap.TryAgain");
    }

    /// <summary>Shows an error. The title differs, because "your class" fits only a pupil: a teacher has many.</summary>
    private Task ShowError(string message, string answer, params object[] arguments) => screens.Ask(new Question(message, arguments)
    {
        Title = userTypes.UserType == UserType.Student ? ClassCodeMessage : "Pebblecap.StatusMenu.JoinClass",
        Yes = answer,
        Characters = ["queen", "pawn"],
    });
}
