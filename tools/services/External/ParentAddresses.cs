/*
 * Handles every request about a parent at one address, where the action field chooses between
 * registering, updating and asking for a certificate. Errors are gathered first, and only a
 * request without any changes the stored addresses or is logged in received. The addresses are
 * held in memory, by uuid.
 */
using System.Collections.Concurrent;

namespace Pawnhollow.LocalServices;

/// <summary>Stores the email addresses of parents who play without an account. Rejects invalid addresses.</summary>
internal sealed class ParentAddresses(Received received) : IServiceModule
{
    private readonly ConcurrentDictionary<string, string> known = new();

    public void Map(IEndpointRouteBuilder routes) => routes.MapPost("parents", async (HttpRequest request) =>
    {
        var form = await request.ReadFormAsync();
        string Field(string name) => form[name].ToString();
        var (uuid, email) = (Field("uuid"), Field("email"));
        var errors = new Dictionary<string, object>();
        // An empty address is accepted; anything else needs an @.
        if (email.Length > 0 && !email.Contains('@')) errors["email"] = Fault("This is no mail address.", "invalid");
        // These two actions need a uuid that an earlier request stored. Any other action may
        // introduce a new one.
        if (Field("action") is "update_user" or "request_certificate" && !known.ContainsKey(uuid)) errors["uuid"] = Fault("Nobody is known by it.", "unknown");
        // Returns before the assignment below, so a certificate request leaves the stored address
        // alone.
        if (errors.Count == 0 && Field("action") == "request_certificate")
        {
            received.Add("Certificate", Field("name"));
            return Results.Json(new { data = new { request_uuid = Guid.NewGuid() }, errors });
        }
        if (errors.Count == 0)
        {
            known[uuid] = email;
            received.Add("Parent", $"{Field("action")}: {email}, newsletter {Field("newsletter")}, {Field("locale")}");
        }
        return Results.Json(new { data = new { uuid, email, newsletter = Field("newsletter") == "true" }, errors },
            statusCode: errors.Count > 0 ? 400 : 200);
    });

    /// <summary>
    /// Each field maps to an array, here with one entry.
    /// </summary>
    private static object Fault(string message, string code) => new[] { new { message, code } };
}
