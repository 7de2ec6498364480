/*
 * Builds one card for each help row and lets a click widen one card while the one before narrows.
 * Open fills objs, Select decides which cards move, and Fold animates their widths. Clear takes
 * the cards down, both before a new build and on leaving.
 */
namespace Vela.Client;

/// <summary>How the frontier works: a row of cards, of which one at a time unfolds.</summary>
public sealed class BorderHelpPanel : PanelLogic
{
    const string CardPool = "Prefab_BorderHelpItem";
    const float Folded = 150, Unfolded = 410, Seconds = .5f;
    const int None = -1;

    /// <summary>
    /// A card's place here is the row index that its click passes to Select.
    /// </summary>
    readonly List<SceneObject> objs = [];
    int lastSelected = None;
    bool isPlaying;

    public override void Open(Args? showParams)
    {
        base.Open(showParams);
        Clear();
        foreach (var (i, row) in (TemplateManager.GetTemplateData<BorderHelpData>()?.GetAll() ?? []).Index())
        {
            if (AssetManager.Spawn(CardPool, sceneObject.FindRecursively("BorderHelpItem")) is not { } card)
                return;
            card.SetActive(true);
            card.FindRecursively("HelpTitle")!.Get<Text>()!.text = Local(row.Title);
            card.FindRecursively("HelpText")!.Get<Text>()!.text = Local(row.Desc);
            BindButton(card.FindRecursively("Select")!.Get<Button>(), () => Select(i), ButtonAniType.none);
            card.transform.AttachTo(sceneObject.FindRecursively("Content")!.transform);
            card.Get<LayoutElement>()!.preferredWidth = Folded;
            objs.Add(card);
        }
        BindButton(GetButton("ClosedBtn"), HideSelf);
    }

    protected override void OnLeave() => Clear();

    void Clear()
    {
        foreach (var card in objs)
        {
            // A tween left running would go on changing the width of a card that is already
            // despawned.
            Tween.KillAll(card.Get<LayoutElement>()!);
            AssetManager.Despawn(card);
        }
        objs.Clear();
        (lastSelected, isPlaying) = (None, false);
    }

    void Select(int card)
    {
        if (isPlaying)
            return;
        // From nothing open, clicking 2 unfolds 2; clicking 0 then folds 2 and unfolds 0; clicking
        // 0 again folds it and leaves None.
        var before = lastSelected;
        if (before != None)
            Fold(before, Folded);
        lastSelected = card == before ? None : card;
        if (lastSelected != None)
            Fold(card, Unfolded);
    }

    void Fold(int card, float width)
    {
        isPlaying = true;
        // The tweens of one click start together and last equally long, so the end of either may
        // free the clicks.
        Tween.To(objs[card].Get<LayoutElement>()!, static place => place.preferredWidth, static (place, value) => place.preferredWidth = value, width, Seconds).OnEnd(() => isPlaying = false);
    }
}
