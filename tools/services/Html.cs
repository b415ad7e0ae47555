using System.Net;

namespace Pawnhollow.LocalServices;

/// <summary>Builds the HTML pages of the local services.</summary>
internal static class Html
{
    private const string Style = """
        body { font: 18px/1.5 system-ui, sans-serif; max-width: 60em; margin: 2em auto; padding: 0 1em; color: #3a3430; background: #fbf3e1 }
        a, button { font: inherit; color: #0f6f86 }
        button { padding: .3em 1em; margin: .2em; border-radius: 1em; border: 2px solid #0f6f86; background: white }
        button.on { background: #0f6f86; color: white }
        table { border-collapse: collapse; width: 100% }
        td { text-align: left; vertical-align: top; padding: .2em .8em .2em 0 }
        pre { white-space: pre-wrap; overflow-wrap: anywhere; margin: 0; font-size: 14px }
        """;

    public static string Text(string text) => WebUtility.HtmlEncode(text);

    public static IResult Page(string title, string body) => Results.Content(
        $"<!doctype html><html lang=\"en\"><head><meta charset=\"utf-8\"><title>{Text(title)}</title><style>{Style}</style></head>"
        + $"<body><h1>{Text(title)}</h1>{body}</body></html>", "text/html; charset=utf-8");
}
