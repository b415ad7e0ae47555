/*
 * Finds sheet types by reflection and builds them, so that a new sheet is tested without being
 * registered here. In and PlayedIn choose the types, Make turns one into an instance for a scene,
 * and SampleTextFor supplies what is typed once it is open. The table of sheets opened during play
 * serves both sides: In leaves those types out, PlayedIn selects them by scene, and Make looks for
 * them in the scene before it constructs anything.
 */
using System.Reflection;
using Pawnhollow.Backend;
using Pawnhollow.Content;
using Pawnhollow.Family;
using Pawnhollow.Framework;
using Pawnhollow.School;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Creates an instance of each sheet, with sample arguments for its constructor.</summary>
internal static class SheetSamples
{
    /// <summary>The longest possible name.</summary>
    public const string LongName = "Maximiliane-Wilhelmine A";

    /// <summary>Sheets that open during play, by scene.</summary>
    private static readonly Dictionary<string, string[]> PartsOfPlay = new()
    {
        ["BeachChapter"] = ["CutsceneSheet", "InventoryMenuView", "MapView", "NewCardView", "NotSavedSheet", "ShopMenuView", "WonScreen"],
        ["Versus"] = ["EndGameView", "MatchMenu"],
        [nameof(Launchpad)] = ["LaunchpadLearnMore"],
    };

    /// <summary>Sample input for sheets with a text field.</summary>
    private static readonly Dictionary<string, string> Written = new()
    {
        [nameof(NewProfileSheet)] = "Tim",
        [nameof(ProfileDetailsDialog)] = "Mona",
        [nameof(ProfileEditorView)] = "Mina",
        [nameof(JoinNewClass)] = "shel2",
    };

    /// <summary>
    /// Also the basis of the sample list, whose second class is a copy with another Id and Name but
    /// the same Code.
    /// </summary>
    private static readonly GroupInfo Class = new() { Id = "class", Name = "The frogs of the 3 C", Code = "ABCD-1234" };

    /// <summary>
    /// Leaves out sheets of play for all scenes in the table, not just one, because they need their
    /// scene running. The order by name keeps the walk the same from run to run, as reflection
    /// promises no order.
    /// </summary>
    public static IEnumerable<Type> In(params IEnumerable<Assembly> rooms) => rooms.SelectMany(room => room.GetTypes())
        .Where(type => type.IsSubclassOf(typeof(Sheet)) && !type.IsAbstract && !type.Name.Contains("Debug")
            && !PartsOfPlay.Values.Any(names => names.Contains(type.Name))
            && type.Namespace != "Pawnhollow.Galleries" && !IsForTesters(type)).OrderBy(type => type.Name);

    /// <summary>Types of the sheets that open during play in a scene.</summary>
    public static IEnumerable<Type> PlayedIn(string scene) =>
        new[] { typeof(Profile).Assembly, typeof(ProfileContext).Assembly, typeof(AllContent).Assembly, typeof(FamilyProduct).Assembly }
        .Distinct().SelectMany(room => room.GetTypes()).Where(type => PartsOfPlay[scene].Contains(type.Name));

    /// <summary>
    /// Returns the sheet in the scene, or creates one. Throws if a constructor parameter has no sample value: add it in `CreateSample`.
    /// </summary>
    public static Sheet Make(Type type, Scene scene)
    {
        // A sheet of play may already hang in its scene, perhaps inactive, and is then used as it
        // is. The type must match exactly, so a subclass doesn't count. MapView in BeachChapter is
        // looked up this way; in another scene, or if none is found, it is constructed below.
        if (PartsOfPlay.TryGetValue(scene.Name, out var names) && names.Contains(type.Name)
            && scene.All<Sheet>(includeInactive: true).FirstOrDefault(sheet => sheet.GetType() == type) is { } hanging) return hanging;
        // The constructor with the most parameters is taken, even if it isn't public, so that as
        // many arguments as possible get a sample. Of two equally long ones, the first that
        // reflection returns wins.
        var constructor = type.GetConstructors(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic).MaxBy(one => one.GetParameters().Length)!;
        return (Sheet)constructor.Invoke([.. constructor.GetParameters().Select(asked => CreateSample(asked, scene))]);
    }

    /// <summary>Text to type before any control is tapped.</summary>
    public static string SampleTextFor(Sheet sheet) => Written.GetValueOrDefault(sheet.GetType().Name, "");

    /// <summary>
    /// Compares names all the way up the base types, starting with the type itself, so sheets
    /// derived from a tester sheet are left out too.
    /// </summary>
    private static bool IsForTesters(Type type)
    {
        for (var above = type; above is not null; above = above.BaseType)
        {
            if (above.Name is "DebuggerMenu" or "GallerySheet") return true;
        }
        return false;
    }

    /// <summary>Any other game of the family product.</summary>
    private static LaunchpadAppItem OtherGame(Scene scene) =>
        scene.Game.Content.All<LaunchpadAppItem>().First(app => !scene.Services.Get<AppSwitch>().IsThisApp(app));

    /// <summary>
    /// The order of the cases matters. Listed types come before the check for a default value, so
    /// an optional bool is still true and an optional int still 7; only ProfileEdit becomes null
    /// when it is optional. Strings depend on the parameter's name: "message" and "consequence" get
    /// text keys, others the longest name, to strain the layout. A type that is neither listed nor
    /// optional is requested from the scene's services by calling the generic Get without
    /// parameters through reflection.
    /// </summary>
    private static object? CreateSample(ParameterInfo asked, Scene scene) => asked.ParameterType switch
    {
        var type when type == typeof(string) => asked.Name switch
        {
            "message" => "Pebblecap.Dialog.SomethingWrong.Message",
            "consequence" => "Account.LoginEnded.Message",
            _ => LongName,
        },
        var type when type == typeof(LoginReason) => LoginReason.LoginEnded,
        var type when type == typeof(ProfileEdit) => asked.HasDefaultValue ? null : new ProfileEdit(LongName, "robot"),
        var type when type == typeof(bool) => true,
        var type when type == typeof(double) => 60.0,
        var type when type == typeof(Winner) => Winner.Draw,
        var type when type == typeof(ChessEngine.GameResult) => ChessEngine.GameResult.Repetition,
        var type when type == typeof(Cutscene) => Ending.Play(),
        var type when type == typeof(IReadOnlyList<Element>) => Array.Empty<Element>(),
        var type when type == typeof(int) => 7,
        var type when type == typeof(object[]) => Array.Empty<object>(),
        var type when type == typeof(IEnumerable<string>) => new[] { "Bo" },
        var type when type == typeof(IProfile) => scene.Services.Get<IProfileManager>().First(),
        var type when type == typeof(GroupInfo) => Class,
        var type when type == typeof(IReadOnlyList<GroupInfo>) => new[] { Class, Class with { Id = "other", Name = "4 A" } },
        var type when type == typeof(SharedLoginUser) => new SharedLoginUser { UserName = LongName, Uuid = "somebody", Name = LongName },
        var type when type == typeof(Func<ProfileInput, Task<IProfile?>>) => (Func<ProfileInput, Task<IProfile?>>)(_ => Task.FromResult<IProfile?>(null)),
        var type when type == typeof(LaunchpadAppItem) => OtherGame(scene),
        var type when type == typeof(LaunchpadView) => scene.Find<LaunchpadView>(),
        var type when type == typeof(Action) => (Action)(() => _ = scene.Services.Get<AppSwitch>().OpenApp(OtherGame(scene), () => { })),
        _ when asked.HasDefaultValue => asked.DefaultValue,
        var type => typeof(Container).GetMethods().Single(method => method.Name == "Get" && method.IsGenericMethod && method.GetParameters().Length == 0)
            .MakeGenericMethod(type).Invoke(scene.Services, []),
    };
}
