/*
 * Serves one HTML page with the state of the local services, and two form posts that change it.
 * Show gathers accounts, messages and the chosen faults on each request, so a reload gives the
 * current state. The posts store the choice in the shared FaultInjection object and redirect to
 * the page, which then marks the chosen button.
 */
namespace Pawnhollow.LocalServices;

/// <summary>The start page: shows accounts and received messages, and has the buttons for fault injection.</summary>
internal sealed class OverviewPage(TestUserStore testUserStore, FaultInjection faultInjection, Received received, BlobStore blobs) : IServiceModule
{
    /// <summary>
    /// The host leaves these paths out of fault injection. They must match the routes in Map, or an
    /// injected fault could block the buttons that switch it off.
    /// </summary>
    public static bool Handles(PathString path) => path == "/" || path == "/trouble" || path == "/configuration-answer";

    public void Map(IEndpointRouteBuilder routes)
    {
        routes.MapGet("/", Show);
        routes.MapPost("trouble", async (HttpRequest request) =>
        {
            // Parse throws on a name that is not in the enum. The buttons take their values from
            // the same enum, so the names match.
            faultInjection.FaultMode = Enum.Parse<FaultMode>((await request.ReadFormAsync())["trouble"].ToString());
            return Results.Redirect("/");
        }).DisableAntiforgery();
        routes.MapPost("configuration-answer", async (HttpRequest request) =>
        {
            var name = (await request.ReadFormAsync())["configuration"].ToString();
            // An unknown name leaves the previous choice in place.
            if (ConfigurationAnswers.All.ContainsKey(name)) faultInjection.Configuration = name;
            return Results.Redirect("/");
        }).DisableAntiforgery();
    }

    private async Task<IResult> Show()
    {
        // Concat builds the text inside the callback. A lazy query would read the accounts only
        // after Read has returned.
        var people = testUserStore.Read(all => string.Concat(all.People.Select(person => Row(all, person))));
        var faultModes = Enum.GetValues<FaultMode>().Select(faultMode => Button("trouble", $"{faultMode}", faultMode == faultInjection.FaultMode));
        var configurations = ConfigurationAnswers.All.Keys.Select(name => Button("configuration", name, name == faultInjection.Configuration));
        // The queue holds the oldest message first, so it is reversed to show the newest at the
        // top.
        var messages = received.Messages.Reverse().Select(message =>
            $"<tr><td>{message.Time:HH:mm:ss}</td><td>{Html.Text(message.Service)}</td><td><pre>{Html.Text(message.Text)}</pre></td></tr>");
        return Html.Page("Pawnhollow: local test services", $"""
            <h2>Fault injection, for all services at once</h2><form method="post" action="/trouble">{string.Concat(faultModes)}</form>
            <h2>Response of the family configuration service</h2><form method="post" action="/configuration-answer">{string.Concat(configurations)}</form>
            <h2>Test accounts</h2><table>{people}</table>
            <p><a href="/school/classes">Classes</a> · <a href="/logout">Log out in this browser</a></p>
            <p>{Html.Text(await blobs.Describe())}</p>
            <h2>Received messages</h2><table>{string.Concat(messages)}</table>
            """);
    }

    private static string Button(string choice, string name, bool isOn) =>
        $"<button name=\"{choice}\" value=\"{name}\" class=\"{(isOn ? "on" : "")}\">{name}</button>";

    /// <summary>
    /// The last cell joins classes and children: a teacher of class 3b with code K7 gets "3b (K7)",
    /// a parent gets the nicknames of the children.
    /// </summary>
    private static string Row(TestUserData all, Person person)
    {
        var classes = all.Classes.Where(one => one.Teachers.Contains(person.Id) || one.Pupils.Contains(person.Id));
        var children = all.Children.Where(child => child.Parent == person.Id);
        string[] cells =
        [
            person.Name, person.Role.ToString(), person.Id,
            string.Join(", ", classes.Select(one => $"{one.Name} ({one.Code})").Concat(children.Select(child => child.Nickname))),
        ];
        // Cells hold plain text up to here and are escaped once, together.
        return $"<tr>{string.Concat(cells.Select(cell => $"<td>{Html.Text(cell)}</td>"))}</tr>";
    }
}
