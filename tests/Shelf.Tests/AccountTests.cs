using System.Buffers.Text;
using System.Text;
using Pawnhollow.Backend;

namespace Pawnhollow.Tests;

public sealed class AccountTests
{
    [Fact]
    public void AuthorizationToken_description_contains_no_secrets()
    {
        var token = new AuthorizationToken { AccessToken = "eyJhbGciOi", Scope = "public  device_sso", ExpiresIn = 3600 };
        Assert.Equal(["public", "", "device_sso"], token.Scopes);
        Assert.StartsWith("- Access token   : set\n- Expires in     : 3600\n- Issued at      : 0\n", token.Describe());
        Assert.DoesNotContain("eyJhbGciOi", token.Describe());

        var (fresh, over) = (new AuthorizationTokenStub(), new AuthorizationTokenStub { Expired = true });
        Assert.Equal((false, true), (((AuthorizationToken)fresh).HasExpired(TimeProvider.System), ((AuthorizationToken)over).HasExpired(TimeProvider.System)));
    }

    [Fact]
    public void JwtToken_decodes_header_and_payload()
    {
        var token = JwtToken.Decode($"{Part("{\"alg\":\"RS256\",\"x\":1}")}.{Part("{\"sub\":\"parent-eva\",\"exp\":1700000000}")}.garbage");
        Assert.Equal(("RS256", "parent-eva", 1700000000, ""), (token.Header.Algorithm, token.Payload.UserId, token.Payload.Expires, token.Payload.Id));
        Assert.Throws<ArgumentException>(() => JwtToken.Decode("a.b.c."));

        static string Part(string text) => Base64Url.EncodeToString(Encoding.UTF8.GetBytes(text));
    }

    [Fact]
    public void Logins_are_equal_only_with_same_user_and_token()
    {
        var comparer = new LoginAccessSaveEqualityComparer();
        Assert.True(comparer.Equals(Login("mia", "a b"), Login("mia", "a b")));
        Assert.Equal(comparer.GetHashCode(Login("mia", "a b")), comparer.GetHashCode(Login("mia", "a b")));
        Assert.False(comparer.Equals(Login("mia", "a b"), Login("mia", "b a")));
        Assert.False(comparer.Equals(Login("mia", "a b"), Login("leo", "a b")));

        static LoginState Login(string user, string scope) =>
            new() { UserInfo = new UserStudentInfo { Id = user }, Token = new() { AccessToken = "key", Scope = scope } };
    }

    [Fact]
    public void ParentAccountDraft_restores_last_applied_values()
    {
        var account = new ParentAccount { Email = "ada@example.com" };
        var draft = new ParentAccountDraft(account) { Email = "ada@example.org", Newsletter = true };
        Assert.Throws<ArgumentException>(() => draft.Email = "ada");
        draft.Restore();
        Assert.Equal(("ada@example.com", false), (account.Email, account.Newsletter));
        draft.Email = "ada@example.org";
        draft.Apply();
        draft.Restore();
        Assert.Equal("ada@example.org", account.Email);
    }

    [Theory]
    [InlineData(" Ada Berg ", "Ada", "Berg")]
    [InlineData("Ada  Berg", "Ada", "")]
    [InlineData("Ada", "Ada", "")]
    public void WithUserName_splits_name_into_first_and_last_name(string name, string first, string last)
    {
        var teacher = new UserTeacherInfo { Id = "ada", FirstName = "A", LastName = "B" }.WithUserName(name);
        Assert.Equal(("ada", first, last), (teacher.Id, teacher.FirstName, teacher.LastName));
    }

    [Fact]
    public void ProcessPorts_returns_only_listening_ports_of_process()
    {
        Port[] ports = [new(80, "web", "TCPv4", "LISTENING", 1), new(81, "web", "TCPv4", "ESTABLISHED", 1), new(82, "other", "TCPv4", "LISTENING", 2)];
        Assert.Equal([80], ProcessPorts.ListeningOf(1, ports).Select(port => port.PortNumber));
    }
}
