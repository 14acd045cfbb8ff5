using System.Text;
using System.Text.Json;

namespace Streethaul.Maps;

/// <summary>The answer of a service: HTTP status, content type and content.</summary>
public sealed record ServiceAnswer(int Status, string ContentType, byte[] Body)
{
    internal static ServiceAnswer Json(string json) => new(200, "application/geo+json;charset=UTF-8", Encoding.UTF8.GetBytes(json));

    internal static ServiceAnswer Error(int status, string reason) =>
        new(status, "application/json", JsonSerializer.SerializeToUtf8Bytes(new { error = new { code = status, message = reason } }));
}
