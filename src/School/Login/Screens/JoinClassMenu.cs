using System.Net;
using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Scenes;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>Lets a child write the code of its class. Whatever goes wrong, it can write another one. The answer is whether it has joined.</summary>
public sealed class JoinClassMenu : ScreenController<bool>
{
    private const string ClassCodeMessage = "Pebblecap.ClassCodeMenu.ClassCodeMessage";

    /// <summary>So long one sees the whole code, in seconds, before anything happens to it.</summary>
    private const double Pause = 0.25;

    private readonly CodeInputView codeInput = new();
    private readonly PrimaryButton join;
    private readonly IProfile profile;

    [Inject] private readonly IGroupService groups = null!;
    [Inject] private readonly LoginToken login = null!;
    [Inject] private readonly ClassJoiner classes = null!;
    [Inject] private readonly UserTypeManager userTypes = null!;
    [Inject] private readonly Screens screens = null!;
    [Inject] private readonly WaitIndicator indicator = null!;

    /// <param name="profile">The child.</param>
    /// <param name="mayLeave">Whether an arrow leads back, for a child who does not know the code.</param>
    public JoinClassMenu(IProfile profile, bool mayLeave = false) : base("JoinClassMenu")
    {
        this.profile = profile;
        join = new PrimaryButton(OnJoin, 164, name: "join") { IsClosed = true };
        codeInput.Changed += () => join.IsClosed = !codeInput.IsWhole;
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
            Drawn.Paper(ClassCodeMessage, 34).For(one => one.On(589, 101), one => one.On(594, 108), one => one.At(Anchor.Top, 0, 130)),
            join.For(one => one.On(990, 240), one => one.On(984, 240), one => one.At(Anchor.Top, 0, 500)));
        if (!mayLeave) return;
        Add(new Button(icon: "back", clicked: () => Complete(false)).At(Anchor.TopLeft, 28, 27));
        GameObject.Add(new KeyHandler(Key.Escape, () => Complete(false)));
    }

    private static Image Tile() => new Image("interface/school#code-place-full").Sized(24, 32);

    private void OnJoin() => _ = Run(async () =>
    {
        codeInput.Wait();
        join.IsClosed = true;
        await ClassCodeValidation(codeInput.Code);
    });

    private async Task ClassCodeValidation(string classCode)
    {
        PendingOperation? asked = null;
        try
        {
            // A school that has been asked takes the child in, whether one waits for that or not.
            if (await indicator.Run(pendingOperation => Join(classCode, asked = pendingOperation)) || asked is { IsCommitted: true }) Complete(true);
            else codeInput.Reinitialize();
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            await Explain(exception, classCode);
            codeInput.Reinitialize();
        }
    }

    /// <summary>A pupil joins by the code. Grown-ups have it among their own classes.</summary>
    private async Task Join(string classCode, PendingOperation pendingOperation)
    {
        await RealSeconds(Pause, pendingOperation);
        await classes.Join(profile, classCode, userTypes.UserType == UserType.Student ? null : await FindOwn(classCode, pendingOperation), pendingOperation);
    }

    private async Task<GroupInfo> FindOwn(string classCode, PendingOperation pendingOperation)
    {
        try
        {
            var receivedList = await login.Ask(() => groups.GetGroupsInfo(pendingOperation), pendingOperation);
            return receivedList.FirstOrDefault(group => group.Code == classCode) ?? throw (receivedList.IsComplete
                ? new BackendException(HttpStatusCode.NotFound, "None of the classes has this code.")
                : new UnreadableAnswerException("The class with this code may be among those that got lost on the way."));
        }
        catch when (Game.IsEnding)
        {
            // Who closes the window takes it for done.
            classes.ReportFailure(profile);
            throw;
        }
    }

    private async Task Explain(Exception exception, string classCode)
    {
        Game.Log.Info($"The class could not be joined: {exception.Message}");
        if (exception is BackendException { HasFoundNothing: true })
        {
            await codeInput.Refuse();
            // A grown-up looks among his own classes alone. That of a colleague may have it.
            var message = userTypes.UserType == UserType.Student ? "Pebblecap.ErrorMessage.InvalidClassCode" : "Pebblecap.ErrorMessage.NoOwnClassCode";
            await Tell(message, "Pebblecap.TryAgain", classCode);
            return;
        }
        await Tell(LoginDialogs.MessageOf(exception), ServiceFaults.Of(exception) is ServiceFault.NoConnection or ServiceFault.NoAnswer ? "Pebblecap.Ok" : "Pebblecap.TryAgain");
    }

    /// <summary>Only a pupil is asked for its class. A teacher has many.</summary>
    private Task Tell(string message, string answer, params object[] arguments) => screens.Ask(new Question(message, arguments)
    {
        Title = userTypes.UserType == UserType.Student ? ClassCodeMessage : "Pebblecap.StatusMenu.JoinClass",
        Yes = answer,
        Characters = ["queen", "pawn"],
    });
}
