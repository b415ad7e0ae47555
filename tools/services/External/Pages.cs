/*
 * Answers the browser pages and downloads of the games, and lets a tester create parents and
 * classes. Sign-up passes the query of the game from page to page until /authorize receives it
 * together with the new person. The class page posts to its own address, and CreateClass redirects
 * back to it. Accounts and classes live in the test user store, which is changed through Change
 * and listed through Read.
 */
using Microsoft.AspNetCore.StaticFiles;

namespace Pawnhollow.LocalServices;

/// <summary>Serves the web pages that the games open in the browser, and the files that they download.</summary>
internal sealed class Pages(TestUserStore testUserStore) : IServiceModule
{
    private const string NewParent = "Anna Home";

    private static readonly Dictionary<string, string> Titles = new()
    {
        ["login"] = "Log in",
        ["signup"] = "Sign up",
        ["delete-account"] = "Delete the account",
        ["privacy"] = "Privacy",
        ["terms"] = "Terms of use",
        ["help"] = "Help",
        ["store"] = "The store",
        ["ratings"] = "Rate the game",
        ["teacher-guide"] = "A guide for teachers",
    };

    private readonly FileExtensionContentTypeProvider types = new();

    public void Map(IEndpointRouteBuilder routes)
    {
        // The fixed routes for login and signup below win over this pattern, because routing
        // prefers literal segments whatever the order of registration.
        routes.MapGet("pages/{name}", (string name) => Titles.TryGetValue(name, out var title)
            ? Html.Page(title, "<p>A page that the game opens. There is nothing to do here.</p>")
            : Results.NotFound());
        // With a client_id the whole query moves on to /authorize. A visit with only from=app has
        // none and gets the page.
        routes.MapGet("pages/login", (HttpRequest request) => request.Query.ContainsKey("client_id")
            ? Results.Redirect($"/authorize{request.QueryString}")
            : Html.Page(Titles["login"], "<p>A game leads here, and says which one it is.</p>"));
        // The link is relative to pages/, so it leads to pages/signup/new. Both links carry the
        // query along, or the login could not return to the game that started it.
        routes.MapGet("pages/signup", (HttpRequest request) => Html.Page(Titles["signup"],
            $"<p>A new account for</p><ul><li><a href=\"signup/new{Html.Text(request.QueryString.Value!)}\">{NewParent}</a></li></ul><p><a href=\"/authorize{Html.Text(request.QueryString.Value!)}\">I have an account already</a></p>"));
        routes.MapGet("pages/signup/new", SignUp);
        routes.MapGet("school/users/edit", () => Html.Page("Your account", "<p>Here a teacher would change name and password.</p>"));
        routes.MapGet("school/classes", ShowClasses);
        routes.MapPost("school/classes", CreateClass).DisableAntiforgery();
        routes.MapGet("files/{name}", (string name) =>
        {
            // GetFileName drops directories from the name, so the lookup stays directly in the
            // files folder. An extension without a known type passes null, which makes the
            // response a generic binary.
            var path = Path.Combine(AppContext.BaseDirectory, "files", Path.GetFileName(name));
            return File.Exists(path) ? Results.File(path, types.TryGetContentType(path, out var type) ? type : null) : Results.NotFound();
        });
    }

    /// <summary>Creates a parent account, signs it in and returns to the game.</summary>
    private IResult SignUp(HttpRequest request)
    {
        // The new GUID makes each visit create another account, though the name is the same.
        var person = new Person { Id = $"parent-{Guid.NewGuid():N}", Role = Role.Parent, Name = NewParent };
        testUserStore.Change(all =>
        {
            all.People.Add(person);
            return person;
        });
        // The person is joined with an ampersand, so the request must already have a query:
        // ?client_id=a becomes ?client_id=a&person=parent-… here.
        return Results.Redirect($"/authorize{request.QueryString}&person={person.Id}");
    }

    /// <summary>
    /// Both sequences are lazy, but the concatenation uses them up inside the callback, while the
    /// store is being read.
    /// </summary>
    private IResult ShowClasses() => testUserStore.Read(all =>
    {
        var classes = all.Classes.Select(one =>
            $"<li>{Html.Text(one.Name)}, code {Html.Text(one.Code)}: {Html.Text(string.Join(", ", one.Teachers))}</li>");
        var makers = all.People.Where(person => person.Role is Role.Teacher or Role.Parent)
            .Select(person => $"<button name=\"teacher\" value=\"{person.Id}\">Make one for {Html.Text(person.Name)}</button>");
        return Html.Page("Classes", $"<ul>{string.Concat(classes)}</ul><form method=\"post\">{string.Concat(makers)}</form>");
    });

    private async Task<IResult> CreateClass(HttpRequest request)
    {
        var teacher = (await request.ReadFormAsync())["teacher"].ToString();
        // An unknown ID fails the pattern just like a person with another role, so both give 404
        // and no class is added.
        if (testUserStore.Find(teacher) is not { Role: Role.Teacher or Role.Parent }) return Results.NotFound();
        testUserStore.Change(all =>
        {
            // Counting and adding share one Change call. With three classes present, the new one
            // is class-4, named 4 C, with code NEW04.
            var number = all.Classes.Count + 1;
            all.Classes.Add(new SchoolClass { Id = $"class-{number}", Name = $"{number} C", Code = $"NEW{number:00}", Teachers = [teacher] });
            return number;
        });
        // The redirect makes the browser load the list with GET, so reloading the page does not
        // create a second class.
        return Results.Redirect("/school/classes");
    }
}
