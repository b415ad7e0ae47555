using System.Reflection;
using Xunit.v3;

namespace Pawnhollow.Tests;

/// <summary>
/// Resets the simulated faults of the <see cref="ServicesFixture"/> after each test, so that they never affect the next one. The build
/// adds this attribute to every test project that uses the fixture.
/// </summary>
[AttributeUsage(AttributeTargets.Assembly)]
public sealed class ResetFaultsAttribute : BeforeAfterTestAttribute
{
    public override void After(MethodInfo methodUnderTest, IXunitTest test) =>
        TestContext.Current.GetFixture<ServicesFixture>().AsTask().GetAwaiter().GetResult()?.ResetFaults();
}
