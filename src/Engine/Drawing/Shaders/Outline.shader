name: Standard/Outline
queue: 2310

[pass]
cull: None

[vertex]
#include Outline
void move(inout Vertex v) { reachOut(v, vec2(0, 0.2)); }

[fragment]
vec4 shade() {
    ofFight = 1;
    return seen(toLight(_Color.rgb), 1);
}

[pass]
cull: None

[vertex]
#include Outline
void move(inout Vertex v) { reachOut(v, vec2(-0.18, -0.1)); }

[fragment]
vec4 shade() {
    ofFight = 1;
    return seen(toLight(_Color.rgb), 1);
}

[pass]
cull: None

[vertex]
#include Outline
void move(inout Vertex v) { reachOut(v, vec2(0.18, -0.1)); }

[fragment]
vec4 shade() {
    ofFight = 1;
    return seen(toLight(_Color.rgb), 1);
}
