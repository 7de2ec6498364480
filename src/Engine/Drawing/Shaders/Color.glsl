// Colours are kept as the eye sees them; light adds up in even steps.
vec3 toLight(vec3 color) { return color * color; }

// As it is up to here, then ever slower towards white.
const float brightest = .7;
vec3 toColor(vec3 light) {
    vec3 over = max(light - brightest, 0) / (1 - brightest);
    return sqrt(min(light, vec3(brightest)) + (1 - brightest) * over / (1 + over));
}
