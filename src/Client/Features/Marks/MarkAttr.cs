/*
 * Fills one row of texts for a companion's property from one of two sources. Opening or refreshing
 * with arguments takes an Attri; RefreshProp and RefreshPropAndNext take a BasePackInfo, alone or
 * with the next one. Each path ends in Write, which sets the three texts and shows or hides the
 * added part.
 */
namespace Vela.Client;

/// <summary>Whether a companion has a property not yet, on the way, or in full.</summary>
public enum MARK_LELVE_TYPE { MARK_LELVE_ZERO, MARK_LELVE_MID, MARK_LELVE_TOP }

/// <summary>A row with a property of a companion: its name, its value, and what is added.</summary>
public sealed class MarkAttr : SubPanelLogic
{
    UIText attrName = null!, attrValue = null!, attrAdd = null!;

    public override void OnInit()
    {
        base.OnInit();
        (attrName, attrValue, attrAdd) = (Child<UIText>("attrName"), Child<UIText>("attrValue"), Child<UIText>("attrAdd"));
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (args is not null)
            OnRefresh(args);
    }

    public override void OnRefresh(Args? args)
    {
        base.OnRefresh(args);
        // Other arguments leave the texts as they were. An addition of 0 is written as "+0" but
        // hidden.
        if (args is [Attri shown, ..])
            Write(shown.propName, $"+{shown.haveValue}", $"+{shown.value}", showsAdd: shown.value > 0);
    }

    public void RefreshProp(BasePackInfo o) => Write(NameOf(o), ValueOf(o, o), "", showsAdd: false);

    public void RefreshPropAndNext(BasePackInfo o, BasePackInfo oNext, MARK_LELVE_TYPE type)
    {
        switch (type)
        {
            // There is no present value yet, so the next one gives both the name and the addition.
            case MARK_LELVE_TYPE.MARK_LELVE_ZERO: Write(NameOf(oNext), "", ValueOf(oNext, oNext)); break;
            // The next ValueNum is shown as it is, without the present one subtracted.
            case MARK_LELVE_TYPE.MARK_LELVE_MID: Write(NameOf(o), ValueOf(o, o), ValueOf(oNext, o)); break;
            case MARK_LELVE_TYPE.MARK_LELVE_TOP: Write(NameOf(o), ValueOf(o, o), ""); break;
        }
    }

    void Write(string name, string value, string add, bool showsAdd = true)
    {
        (attrName.text, attrValue.text, attrAdd.text) = (name, value, add);
        attrAdd.sceneObject.SetActive(showsAdd);
    }

    static string NameOf(BasePackInfo o) => Local(o.ValueName);

    /// <summary>
    /// The name in kind decides on the percent sign, with case counted: 5 gives "+5%" if it
    /// contains "Rate", otherwise "+5".
    /// </summary>
    static string ValueOf(BasePackInfo o, BasePackInfo kind) => $"+{o.ValueNum}{(kind.ValueName.Contains("Rate") ? "%" : "")}";
}
