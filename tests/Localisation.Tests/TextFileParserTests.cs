using Pawnhollow.Localisation;

namespace Pawnhollow.Tests;

public sealed class TextFileParserTests
{
    [Theory]
    [InlineData("# Menu\r\n// old\r \t \nOk=OK\rYes=Yes", "Ok>OK|Yes>Yes")]
    [InlineData("a=b=c\nkey = value\n=x\nk=", "a>b=c|key > value|>x|k>")]
    [InlineData("two=one\\ntwo\nslash=a\\\\n", "two>one\ntwo|slash>a\\\n")]
    [InlineData("k=first\nk=second\nK=third\nno sign\n # no remark", "k>first|K>third", 3)]
    [InlineData("\"a=say \"\"hi\"\"\nb=2\"\nc=3", "a>say \"hi\"|b>2")]
    [InlineData("a=say \"\"hi\"\"", "a>say \"hi\"")]
    [InlineData("\"", "")]
    [InlineData("", "")]
    public void TextFileParser_reads_keys_and_texts(string content, string expected, int complaints = 0)
    {
        var log = new Log();
        var lines = 0;
        log.Written += _ => lines++;
        var texts = TextFileParser.Parse(content, log);
        Assert.Equal(expected, string.Join("|", texts.Select(text => $"{text.Key}>{text.Value}")));
        Assert.Equal(complaints, lines);
    }
}
