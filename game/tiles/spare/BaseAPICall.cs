using System.Text.Json.Nodes;

namespace Streethaul.Tiles;

/// <summary>Base of components that send a request to the web API and handle its answer.</summary>
public abstract class BaseAPICall : SceneComponent
{
    /// <summary>Path of the API function on the server.</summary>
    public string url = "";

    public virtual void FireAPICall(Dictionary<string, string> form) => APICallManager.Instance.Post(form, url, OnSuccess, OnFail);
    public virtual void FireAPICall() => FireAPICall([]);
    public virtual void FireGetAPICall(string path) => APICallManager.Instance.Get(path, OnSuccess, OnFail);

    public abstract void OnSuccess(JsonObject answer);
    public abstract void OnFail(string error);
}

public abstract class GetAPICall : BaseAPICall;
