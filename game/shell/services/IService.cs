using System.Collections;

namespace Streethaul.Shell;

/// <summary>A service that <see cref="GameManager"/> starts once.</summary>
public interface IService
{
    IEnumerator Initialize();
}
public interface IAudioManager : IService;
