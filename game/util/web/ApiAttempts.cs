/*
 * Runs as one routine per sent request. Run sends an attempt, waits for it, and then either hands
 * the body to Answer or pauses and tries again. The request itself carries the count, status and
 * error from one attempt to the next. Failures go through ApiListeners.Tell, which drops them for
 * silent requests.
 */
using System.Collections;
using System.Text.Json;
using System.Text.Json.Nodes;
using static Streethaul.Util.APICallManager;

namespace Streethaul.Util;

/// <summary>Sends an API request until it is answered or all attempts have failed, and passes the answer on.</summary>
static class ApiAttempts
{
    const int Forbidden = 403, ServerError = 500;
    const float RetryDelay = 0.1f;
    static readonly JsonSerializerOptions Indented = new() { WriteIndented = true };

    public static IEnumerator Run(Request request)
    {
        while (!request.IsDisposed)
        {
            // Each attempt needs a new web request, because the settings may have changed from http to https or back in the meantime.
            request.UWRequest = ToWebRequest(request).Send();
            yield return request.UWRequest;
            request.code = request.UWRequest.Status;
            // A successful answer with an empty body counts as a failed attempt, so it is repeated
            // and finally reported as a call error.
            if (request.UWRequest is { Result: WebResult.Success, Bytes.Length: > 0 })
            {
                Answer(request);
                yield break;
            }
            request.error = request.UWRequest.Error ?? "";
            // A request disposed of while it was waiting ends here without a report.
            if (request.IsDisposed)
                yield break;
            // A count that begins at 0 allows four attempts, with counts 0, 1, 2 and 3. Status 403
            // or 500 ends the request at once.
            if (request.count >= MaxRepostCount || request.code is Forbidden or ServerError)
            {
                ApiListeners.Tell(ErrorType.CALL_ERROR, request);
                yield break;
            }
            request.count++;
            yield return new WaitSeconds(RetryDelay);
        }
    }

    /// <summary>
    /// A JSON body decides first, whatever the method says. Without one, everything except GET goes
    /// out as a POST form.
    /// </summary>
    static WebRequest ToWebRequest(Request request) =>
        request.json is { } json ? WebRequest.PutJson(request.url, json.ToJsonString(Indented))
        : request.method == Method.GET
            ? WebRequest.Get(request is { getTexture: false, specialURI: not "" } ? request.specialURI : request.url)
        : WebRequest.PostForm(request.url, request.dictionary);

    static void Answer(Request request)
    {
        // Exceptions from decoding, the data listener or a callback all end up in the catch. They
        // cause no new attempt, because Run stops after Answer.
        try
        {
            if (request.getTexture)
                request.texture = Texture.Decode(request.UWRequest!.Bytes);
            if (request.OnSuccessRequest is { } whole)
                Call(whole, request);
            else if (Parse(request) && (ApiListeners.Current.Data?.Invoke(request.response!, request) ?? true))
                Call(request.OnSuccess, request.response!);
        }
        catch (Exception e)
        {
            request.exception = e;
            ApiListeners.Tell(ErrorType.SUCCESS_ERROR, request);
        }
    }

    static bool Parse(Request request)
    {
        // Valid JSON such as [1] isn't an object, so it throws into the catch below and is
        // reported like malformed text.
        try
        {
            request.response = JsonNode.Parse(request.UWRequest!.Text) as JsonObject
                ?? throw new JsonException("The answer isn't a JSON object.");
            return true;
        }
        catch (JsonException e)
        {
            request.exception = e;
            ApiListeners.Tell(ErrorType.PARSE_ERROR, request);
            return false;
        }
    }

    /// <summary>An object that was destroyed in the meantime gets no answer.</summary>
    static void Call<T>(Action<T>? callback, T answer)
    {
        // A static method has no target, so it is called.
        if (callback?.Target is not EngineObject { IsDestroyed: true })
            callback?.Invoke(answer);
    }
}
