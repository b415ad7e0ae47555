using System.Net;
using System.Net.Http;
using Pawnhollow.Backend;

namespace Pawnhollow;

/// <summary>Sends forms to the service for parents who play without an account elsewhere, and reads what it answers.</summary>
public sealed class ParentsService(WebRequests requests, Log log, ServiceAddresses? addresses = null)
{
    /// <summary>Whether there is such a service at all.</summary>
    public bool IsThere => addresses is { Parents.Length: > 0 };

    /// <summary>Makes a parent known, or tells what has changed about one who is.</summary>
    /// <param name="account">The parent.</param>
    /// <param name="isKnown">Whether the service has taken the parent in before.</param>
    /// <param name="locale">The language in which the parent reads, such as "nb-NO".</param>
    public Task<BackendResponse> Tell(ParentAccount account, bool isKnown, string locale)
    {
        List<KeyValuePair<string, string>> form = [new("action", isKnown ? "update_user" : "create_user"), new("uuid", account.Uuid)];
        if (account.Email is { Length: > 0 } email) form.Add(new("email", email));
        form.Add(new("newsletter", account.Newsletter ? "true" : "false"));
        form.Add(new("locale", locale));
        return Post(form);
    }

    /// <summary>Asks for a certificate with the name of a child. The answer says under which number it is made.</summary>
    public Task<BackendResponse> RequestCertificate(string parent, string child) =>
        Post([new("action", "request_certificate"), new("uuid", parent), new("name", child)]);

    /// <summary>A service that refuses a form says why. Without any answer, nothing is taken and nothing is wrong with the form.</summary>
    private async Task<BackendResponse> Post(IEnumerable<KeyValuePair<string, string>> form)
    {
        if (!IsThere) return new BackendResponse();
        using var request = new HttpRequestMessage(HttpMethod.Post, addresses!.Parents) { Content = new FormUrlEncodedContent(form) };
        try
        {
            return Read((await requests.Send(request)).Text, true);
        }
        catch (WebRequestException exception)
        {
            log.Info($"The service for parents has not taken the change: {exception.Message}");
            // A service that is broken or has no time says nothing about the form, whatever it writes.
            return exception.StatusCode >= (int)HttpStatusCode.InternalServerError || ServiceFaults.Of(exception) == ServiceFault.NoAnswer
                ? new BackendResponse() : Read(exception.Body, false);
        }
    }

    /// <summary>What is no answer of this service has taken nothing.</summary>
    private BackendResponse Read(string answer, bool isTaken)
    {
        try
        {
            if (ServiceAnswer.Find<BackendResponse>(answer) is not { } response) return new BackendResponse();
            response.IsTaken = isTaken && response.Errors is not { Count: > 0 };
            return response;
        }
        catch (UnreadableAnswerException exception)
        {
            log.Info($"The service for parents answers with something else. {exception.Message}");
            return new BackendResponse();
        }
    }
}
