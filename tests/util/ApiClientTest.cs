/*
 * Checks how APICallManager sends requests and reports their results, with replies that
 * AnswerLocally supplies in place of a server. Each test registers the settings and the replies,
 * steps the host once and only then uses the manager. It then steps on until a callback or a
 * recorded request shows that the call has got there. The replies are made on another thread than
 * the test's, so what they record may need a lock.
 */
using System.Text;
using System.Text.Json.Nodes;
using Streethaul.Engine;
using Streethaul.Util;
using Xunit;

namespace Streethaul.Tests.Util;

public class ApiClientTest
{
    /// <summary>
    /// A 404 and an empty reply with status 200 are tried 4 times, once and then 3 times more. The
    /// other failures end after one attempt. "[1]" is valid JSON but no object, hence PARSE_ERROR.
    /// In the last case the reply is fine, but the callback below fails because there is no "a",
    /// hence SUCCESS_ERROR.
    /// </summary>
    [Theory]
    [InlineData(200, """{"a":1}""", 1, "answer 1")]
    [InlineData(404, "", 4, "CALL_ERROR")]
    [InlineData(200, "", 4, "CALL_ERROR")]
    [InlineData(500, "", 1, "CALL_ERROR")]
    [InlineData(403, "", 1, "CALL_ERROR")]
    [InlineData(200, "[1]", 1, "PARSE_ERROR")]
    [InlineData(200, """{"b":1}""", 1, "SUCCESS_ERROR")]
    public void Failed_calls_are_only_repeated_if_that_can_help(int status, string reply, int attempts, string expected)
    {
        using var host = new Host();
        var asked = new List<string>();
        host.SetService(new ServerSettings { ApiHost = "api" });
        host.Web.AnswerLocally("api", question =>
        {
            lock (asked)
                asked.Add($"{question.Method} {question.Address} {Encoding.UTF8.GetString(question.Body!)}");
            return new(status, [], Encoding.UTF8.GetBytes(reply));
        });
        host.Step(0.02f);
        var heard = new List<string>();
        APICallManager.OnApiError += (type, request) => heard.Add($"{type}");
        APICallManager.Instance.Post(new Dictionary<string, string> { ["name"] = "x y" }, "save", answer =>
            heard.Add($"answer {answer["a"]!.GetValue<int>()}"), null);
        host.StepUntil(() => heard.Count > 0);
        // Answers and errors go to the same list, so exactly one of them may have been reported,
        // however many attempts were made.
        Assert.Equal([expected], heard);
        Assert.Equal(Enumerable.Repeat("POST https://api/save name=x+y", attempts), asked);
    }

    [Fact]
    public void A_request_that_is_disposed_of_on_its_way_is_not_sent_again()
    {
        using var host = new Host();
        using var hold = new ManualResetEventSlim();
        var asked = 0;
        host.SetService(new ServerSettings { ApiHost = "api" });
        host.Web.AnswerLocally("api", _ =>
        {
            Interlocked.Increment(ref asked);
            // Keeps the request on its way until the test has disposed of it. The limit of 5
            // seconds ends the wait even if the test fails before it sets the event.
            hold.Wait(5000);
            return new(200, [], "{}"u8.ToArray());
        });
        host.Step(0.02f);
        var request = new APICallManager.Request(APICallManager.Method.GET, "late");
        APICallManager.Instance.RetryRequest(request);
        host.StepUntil(() => asked > 0);
        request.Dispose();
        hold.Set();
        // Thirty frames are 0.6 seconds in which a second request would show up.
        for (var frame = 0; frame < 30; frame++)
            host.Step(0.02f);
        Assert.Equal(1, asked);
    }

    [Fact]
    public void A_picture_arrives_as_a_texture()
    {
        using var host = new Host();
        host.SetService(new ServerSettings { ApiHost = "api" });
        const string orangeDot = "iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAIAAACQd1PeAAAADElEQVR4nGP438AAAAQBAYDFKhhdAAAAAElFTkSuQmCC";
        host.Web.AnswerLocally("api", _ => new(200, [], Convert.FromBase64String(orangeDot)));
        host.Step(0.02f);
        Texture? picture = null;
        APICallManager.Instance.GetTexture([], "badge", request => picture = request.texture, null);
        host.StepUntil(() => picture is not null);
        // The decoded picture is a single texel, with its bytes in the order red, green, blue and
        // alpha.
        Assert.Equal([255, 128, 0, 255], picture!.Bytes);
    }

    [Theory]
    [InlineData(200, true)]
    [InlineData(503, false)]
    public void An_object_is_sent_with_the_games_version_after_a_check_of_the_network(int status, bool hasNetwork)
    {
        using var host = new Host();
        host.SetService(new ServerSettings { ApiHost = "api", ConnectivityCheck = "somewhere" });
        var sent = "";
        var tried = new List<bool>();
        host.Web.AnswerLocally("somewhere", _ => new(status, [], []));
        host.Web.AnswerLocally("api", question =>
        {
            sent = $"{question.Method} {JsonNode.Parse(question.Body)!.ToJsonString()}";
            return new(200, [], "{}"u8.ToArray());
        });
        host.Step(0.02f);
        APICallManager.Instance.SetPlatform("Desk");
        // The result goes to a list and not to a bool, so that the wait below also ends when the
        // answer is false.
        APICallManager.Instance.CheckInternetConnection(tried.Add);
        host.StepUntil(() => tried.Count > 0);
        Assert.Equal([hasNetwork], tried);

        // A JsonObject goes out as PUT although the method is called Post, and the version and
        // platform are added after its own entries. It is sent even in the case where the network
        // check has failed.
        APICallManager.Instance.Post(new JsonObject { ["level"] = 3 }, "save", null, null);
        host.StepUntil(() => sent != "");
        Assert.Equal($$"""PUT {"level":3,"APP_VERSION":"{{APICallManager.APPVersion}}","DEVICE_PLATFORM":"Desk"}""", sent);
    }

    [Fact]
    public void A_form_is_sent_with_the_games_version_but_a_dictionary_is_not()
    {
        using var host = new Host();
        host.SetService(new ServerSettings { ApiHost = "api" });
        var sent = new List<string>();
        host.Web.AnswerLocally("api", question =>
        {
            lock (sent)
                sent.Add(Encoding.UTF8.GetString(question.Body!));
            return new(200, [], "{}"u8.ToArray());
        });
        host.Step(0.02f);
        var version = $"APP_VERSION={APICallManager.APPVersion}&DEVICE_PLATFORM=Desk";
        APICallManager.Instance.SetPlatform("Desk");
        APICallManager.Instance.Post(new WebForm { ["level"] = "3" }, "save", null, null);
        // Waiting for each request before the next keeps the list in the order of the calls.
        host.StepUntil(() => sent.Count == 1);
        APICallManager.Instance.Post("save", null, null);
        host.StepUntil(() => sent.Count == 2);
        APICallManager.Instance.Post(new Dictionary<string, string> { ["level"] = "3" }, "save", null, null);
        host.StepUntil(() => sent.Count == 3);
        using var bare = new APICallManager.Request(APICallManager.Method.POST, "save");
        APICallManager.Instance.RetryRequest(bare);
        host.StepUntil(() => sent.Count == 4);
        // The version is added to a form, to a call without data and to a bare request. A
        // dictionary is sent with just its own entries.
        Assert.Equal(["level=3&" + version, version, "level=3", version], sent);
    }
}
