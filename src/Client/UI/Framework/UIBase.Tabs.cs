/*
 * Wires strips of tabs in two styles: each tab with its own on and off objects, or one picture and
 * text that move to the chosen tab. Both BindTab forms bind the buttons and return one action per
 * tab, in the order of the array, for choosing from code. Click and action both end in the
 * matching TabAction, which may be refused, then switches panels and marks, and calls the tab's
 * own action last.
 */
namespace Vela.Client;

public abstract partial class UIBase
{
    const int TabSound = 120;

    /// <summary>
    /// Makes a strip of tabs work and gives back an action for each that chooses it. A click also has the choice remembered;
    /// see <see cref="UIManager.GetTabSelect"/>.
    /// </summary>
    public List<Action> BindTab(ToggleTab[] tabs, bool bShake = true)
    {
        var choices = new List<Action>(tabs.Length);
        for (var i = 0; i < tabs.Length; i++)
        {
            // Copied for each round, since the closures would otherwise share the loop's i and see
            // its final value.
            var (index, tab) = (i, tabs[i]);
            void Choose() => TabAction(tabs, tab);
            choices.Add(Choose);
            BindButton(tab.btnTab, () =>
            {
                // Only a click gets here; the returned actions choose without recording the index.
                UIManager.SetTabSelect(name, index);
                Choose();
            }, bShake ? ButtonAniType.shake : ButtonAniType.none);
        }
        return choices;
    }

    /// <summary>One picture and one text, shared by all tabs, mark the chosen one.</summary>
    public List<Action> BindTab(ToggleTab[] tabs, Image? activeImg, Text? activeText, bool bShake = true)
    {
        var choices = new List<Action>(tabs.Length);
        foreach (var tab in tabs)
        {
            void Choose() => TabAction(tabs, tab, activeImg, activeText);
            choices.Add(Choose);
            BindButton(tab.btnTab, Choose, bShake ? ButtonAniType.shake : ButtonAniType.none, true, tab.m_ProtectTime, TabSound);
        }
        return choices;
    }

    public void TabAction(ToggleTab[] tabs, ToggleTab tab)
    {
        // A missing check yields null, which isn't false, so the tab opens.
        if (tab.bEnableToggle && tab.m_ToggleEnableAction?.Invoke() == false)
            return;
        foreach (var t in tabs)
        {
            var chosen = t == tab;
            // Tabs may share a panel: if A and B both use P and A is chosen, B's round leaves P
            // alone instead of switching it off again.
            if (chosen || t.m_TabPanel != tab.m_TabPanel)
                t.m_TabPanel.Alive()?.SetActive(chosen);
            t.m_ActiveObj.Alive()?.SetActive(chosen);
            t.m_NoActiveObj.Alive()?.SetActive(!chosen);
        }
        tab.m_ToggleAction?.Invoke();
    }

    public void TabAction(ToggleTab[] tabs, ToggleTab tab, Image? activeImg, Text? activeText)
    {
        // Asked here whatever bEnableToggle says.
        if (tab.m_ToggleEnableAction?.Invoke() == false)
            return;
        foreach (var t in tabs)
        {
            t.m_TabPanel.Alive()?.SetActive(t == tab);
            // Brings back the label that an earlier choice hid below.
            if (t != tab)
                t.m_TabText.Alive()?.sceneObject.SetActive(true);
        }
        if (activeImg.Alive() is { } mark && tab.btnTab.Alive() is { } button)
        {
            mark.sceneObject.SetActive(true);
            mark.transform.AttachTo(button.transform);
            mark.transform.SetAsFirstSibling();
        }
        // Without a shared text the tab's own label is not hidden, so the tab keeps its caption.
        if (activeText.Alive() is { } title && tab.btnTab.Alive() is { } owner && tab.m_TabText.Alive() is { } text)
        {
            title.text = text.text;
            text.sceneObject.SetActive(false);
            title.sceneObject.SetActive(true);
            title.transform.AttachTo(owner.transform);
            title.transform.SetAsLastSibling();
        }
        tab.m_ToggleAction?.Invoke();
    }
}
