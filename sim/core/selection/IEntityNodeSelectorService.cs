/*
 * Lets callers switch, fill and clear a selector without knowing its button type.
 */
namespace Streethaul.Sim;

public interface IEntityNodeSelectorService
{
    bool Draw { get; set; }
    Entity SelectedEntity { get; }
    event Action<Entity>? OnEntitySelected;
    void Initialize();
    void ClearAll();
}
