using static Vela.Client.TextManager;

namespace Vela.Client;

/// <summary>How the frontier works: a card for each rule, one below the other.</summary>
public sealed class BorderHelpPanel : PanelLogic
{
    const string CardPool = "Prefab_BorderHelpItem";

    readonly List<SceneObject> objs = [];

    public override void Open(Args? showParams)
    {
        base.Open(showParams);
        Clear();
        foreach (var row in TemplateManager.GetTemplateData<BorderHelpData>()?.GetAll() ?? [])
        {
            if (AssetManager.Spawn(CardPool, sceneObject.FindRecursively("BorderHelpItem")) is not { } card)
                return;
            card.SetActive(true);
            objs.Add(card);
            card.FindRecursively("Number")!.Get<Text>()!.text = objs.Count.ToString();
            card.FindRecursively("HelpTitle")!.Get<Text>()!.text = GetString(row.Title, StringType.CommonLocal);
            card.FindRecursively("HelpText")!.Get<Text>()!.text = GetString(row.Desc, StringType.CommonLocal);
            card.transform.AttachTo(sceneObject.FindRecursively("Content")!.transform);
        }
        BindButton(GetButton("ClosedBtn"), HideSelf);
    }

    protected override void OnLeave() => Clear();

    void Clear()
    {
        foreach (var card in objs)
            AssetManager.Despawn(card);
        objs.Clear();
    }
}
