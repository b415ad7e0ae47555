namespace Pawnhollow.Core;

/// <summary>Adds fields and files to a form. Puts their names in quotes, because many servers expect that.</summary>
public static class FormExtensions
{
    public static void AddText(this MultipartFormDataContent form, string name, string value) => form.Add(new StringContent(value), $"\"{name}\"");

    /// <summary>Adds a file as the field "File". The method of .NET would send its name a second time, with the quotes as a part of it.</summary>
    public static void AddFile(this MultipartFormDataContent form, string fileName, string mediaType, byte[] bytes) =>
        form.Add(new ByteArrayContent(bytes)
        {
            Headers =
            {
                ContentType = new(mediaType),
                ContentDisposition = new("form-data") { Name = "\"File\"", FileName = $"\"{fileName}\"" },
            },
        });
}
