using System.Collections;
using System.Text;
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests;

public class WebRequestTest
{
    static WebRequest Finish(Host host, WebRequest request)
    {
        IEnumerator Steps()
        {
            yield return request.Send();
        }
        var routine = host.StartRoutine(Steps());
        host.StepUntil(() => routine.IsDone);
        return request;
    }

    [Fact]
    public void A_built_in_host_and_a_real_server_look_the_same_to_a_caller()
    {
        using var host = new Host();
        using var server = new SmallWebServer((head, body) => Reply(head.Split(' ')[0], head.Split(' ')[1], body));
        host.Web.AnswerLocally("inside", q =>
        {
            var (status, headers, body) = Reply(q.Method, q.Address.PathAndQuery, q.Body == null ? "" : Encoding.UTF8.GetString(q.Body));
            return new(status, headers == "" ? [] : [new("Location", headers.Trim()[10..])], body);
        });
        static (int, string, byte[]) Reply(string method, string path, string body) => path switch
        {
            "/old" => (302, "Location: /new?x=1\r\n", []),
            "/missing" => (404, "", "gone"u8.ToArray()),
            _ => (200, "", Encoding.UTF8.GetBytes($"{method} {path} {body}")),
        };

        foreach (var address in new[] { "http://inside", "http://" + server.Address })
        {
            var form = Finish(
                host,
                WebRequest.PostForm(address + "/form", new Dictionary<string, string> { ["a"] = "1 & 2", ["b"] = "ü" }));
            Assert.Equal((WebResult.Success, 200, "POST /form a=1+%26+2&b=%C3%BC"), (form.Result, form.Status, form.Text));
            Assert.Equal("PUT /json {}", Finish(host, WebRequest.PutJson(address + "/json", "{}")).Text);

            var moved = Finish(host, WebRequest.Get(address + "/old"));
            Assert.Equal(("GET /new?x=1 ", address + "/new?x=1"), (moved.Text, moved.Address));
            var stayed = WebRequest.Get(address + "/old");
            stayed.RedirectLimit = 0;
            Assert.Equal((302, address + "/old"), (Finish(host, stayed).Status, stayed.Address));

            var missing = Finish(host, WebRequest.Get(address + "/missing"));
            Assert.Equal((WebResult.BadStatus, 404, "gone"), (missing.Result, missing.Status, missing.Text));
        }
    }

    [Fact]
    public void Headers_are_sent_unchanged_and_in_order()
    {
        using var host = new Host();
        using var server = new SmallWebServer((head, _) => (200, "", Encoding.ASCII.GetBytes(head)));
        var request = WebRequest.Get($"http://{server.Address}/")
            .SetHeader("Accept", "*/*")
            .SetHeader("Accept-Encoding", "gzip, deflate, br, zstd")
            .SetHeader("Accept-Language", "en-US,en;q=0.5")
            .SetHeader("Priority", "u=4")
            .SetHeader("Referer", "https://example.org/")
            .SetHeader("Content-Type", "application/json");
        var lines = Finish(host, request).Text.Split("\r\n").Where(l => !l.StartsWith("Host") && !l.StartsWith("Content-Length"));
        Assert.Equal("""
            GET / HTTP/1.1
            Accept: */*
            Accept-Encoding: gzip, deflate, br, zstd
            Accept-Language: en-US,en;q=0.5
            Priority: u=4
            Referer: https://example.org/
            Content-Type: application/json
            """, string.Join('\n', lines).TrimEnd());
    }

    [Fact]
    public void A_missing_answer_a_bad_one_and_an_aborted_request_can_be_told_apart()
    {
        using var host = new Host();
        string free;
        using (var server = new SmallWebServer((_, _) => default))
            free = server.Address;
        Assert.Equal(WebResult.NoAnswer, Finish(host, WebRequest.Get($"http://{free}/")).Result);
        Assert.Equal(WebResult.NoAnswer, Finish(host, WebRequest.Get("no address at all")).Result);

        using var never = new ManualResetEventSlim();
        using var slow = new SmallWebServer((_, _) =>
        {
            never.Wait();
            return (200, "", []);
        });
        var request = WebRequest.Get($"http://{slow.Address}/").Send();
        request.Abort();
        host.StepUntil(() => request.IsDone);
        Assert.Equal(WebResult.Aborted, request.Result);
        never.Set();
    }
}
