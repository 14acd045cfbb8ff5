namespace Streethaul.Sim;

/// <summary>Bakes templates of scene objects into templates of entities.</summary>
static class TemplateBaking
{
    const string ParentName = "Templates";

    /// <summary>Returns no entity if the template is null.</summary>
    public static Entity BakeTemplate(this SceneBaking baking, Template? template, SceneObject owner) =>
        template is null ? Entity.Null : baking.BakeTemplate(template.Author(owner));

    /// <summary>Creates a copy of the template for baking, below an inactive child of the owner, so that it never wakes.</summary>
    public static SceneObject Author(this Template template, SceneObject owner)
    {
        var templateParent = owner.Child(ParentName);
        if (templateParent is null)
        {
            templateParent = owner.Scene.Create(ParentName, owner);
            templateParent.SetActive(false);
        }
        return owner.Scene.Create(template, templateParent);
    }
}
